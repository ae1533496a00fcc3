import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { BenchCaseComponent } from '../bench-case.component';
import { FieldInputComponent } from '~/shared/fields/field-input.component';
import { PhoneFormatter } from '~/shared/validators/phone-formatter';

const longText = 'Newfoundland and Labrador, and everybody who comes over from the islands for the tournament';

@Component({
  imports: [
    BenchCaseComponent,
    FieldInputComponent,
    MatButtonModule,
    MatFormFieldModule,
    MatIcon,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './input-field.bench.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputFieldBench {
  protected readonly form = new FormGroup({
    name: new FormControl('', [Validators.required, Validators.minLength(3)]),
    email: new FormControl('coach@', Validators.email),
    score: new FormControl<number | null>(60, [Validators.min(1), Validators.max(100)]),
    phone: new FormControl('2025550143'),
    password: new FormControl('demo'),
  });
  protected readonly disabled = new FormControl({ value: 'North Harbour', disabled: true });
  protected readonly long = new FormControl(longText);
  protected readonly formatPhone = PhoneFormatter.mobile;
}
