import { JsonPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatHint } from '@angular/material/form-field';
import { TranslatePipe } from '@ngx-translate/core';
import { BenchCaseComponent } from '../bench-case.component';
import { NamedEntity } from '~/core/models/named-entity';
import { AutocompleteChipsComponent } from '~/shared/fields/autocomplete-chips.component';
import { FieldColorPickerComponent } from '~/shared/fields/field-color-picker.component';
import { FieldSelectComponent } from '~/shared/fields/field-select.component';
import { FieldToggleComponent } from '~/shared/fields/field-toggle.component';

const longName = 'Parents and grandparents who take the under-13 and under-15 teams to their matches on Saturdays';
const createNamedItems = (names: string[]) => names.map((name, index) => new NamedEntity({ id: index + 1, name }));

@Component({
  imports: [
    AutocompleteChipsComponent,
    BenchCaseComponent,
    FieldColorPickerComponent,
    FieldSelectComponent,
    FieldToggleComponent,
    JsonPipe,
    MatButtonModule,
    MatHint,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './choice-fields.bench.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoiceFieldsBench {
  protected readonly relationships = createNamedItems(['Mother', 'Father', 'aunt or uncle', 'Grandparent', longName]);
  protected readonly people = createNamedItems(['Coaching staff', 'Physio', 'Anton Volkov', 'Maya Okafor', longName]);
  protected readonly places = createNamedItems(['Harbour Arena', 'Pitch 2', 'Gym']);

  protected readonly form = new FormGroup({
    relationship: new FormControl<number | null>(null, Validators.required),
    isGuardian: new FormControl(true),
    people: new FormControl<NamedEntity[]>([]),
    place: new FormControl<number | null>(null),
    color: new FormControl('#4caf50'),
  });
  protected readonly disabled = new FormControl({ value: 2, disabled: true });
  protected readonly disabledColor = new FormControl({ value: '#ff5722', disabled: true });
  protected readonly chosen = new FormControl(this.people);
  protected readonly long = new FormControl(this.relationships.length);
}
