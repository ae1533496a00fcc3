import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatHint } from '@angular/material/form-field';
import { TranslatePipe } from '@ngx-translate/core';
import { BenchCaseComponent } from '../bench-case.component';
import dayjs, { type Dayjs } from '~/shared/fields/dates/dayjs';
import { FieldDatepickerComponent } from '~/shared/fields/dates/field-datepicker.component';
import { FieldTimepickerComponent } from '~/shared/fields/dates/field-timepicker.component';

const day = dayjs('2026-03-07T10:00');
const createDateControl = (value: Dayjs | null, { disabled = false } = {}) => new FormControl({ value, disabled });

@Component({
  imports: [
    BenchCaseComponent,
    FieldDatepickerComponent,
    FieldTimepickerComponent,
    MatButton,
    MatHint,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './date-fields.bench.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateFieldsBench {
  protected readonly form = new FormGroup({
    date: new FormControl<Dayjs | null>(null, Validators.required),
    time: new FormControl<Dayjs | null>(null, Validators.required),
  });
  protected readonly date = createDateControl(day);
  protected readonly weekday = createDateControl(null);
  protected readonly disabledDate = createDateControl(day, { disabled: true });
  protected readonly time = createDateControl(day);
  protected readonly anyTime = createDateControl(null);
  protected readonly endTime = createDateControl(null);
  protected readonly disabledTime = createDateControl(day, { disabled: true });
  protected readonly start = day;

  protected isWeekday(date: Dayjs | null) {
    return !!date && date.day() % 6 !== 0;
  }

  protected formatControlValue({ value }: FormControl<Dayjs | null>) {
    return value?.format('YYYY-MM-DD HH:mm') ?? 'nothing';
  }
}
