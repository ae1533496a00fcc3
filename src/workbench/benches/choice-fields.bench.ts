import { JsonPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { BenchCaseComponent } from '../bench-case.component';
import { NamedEntity } from '~/core/models/named-entity';
import { AutocompleteChipsModule } from '~/shared/fields/autocomplete-chips.module';
import { SharedFieldColorPickerModule } from '~/shared/fields/shared-field-color-picker.module';
import { SharedFieldSelectModule } from '~/shared/fields/shared-field-select.module';
import { SharedFieldToggleModule } from '~/shared/fields/shared-field-toggle.module';

const names = ['goalkeepers', 'Coaching staff', 'Parents', 'Physio', 'Anton Volkov', 'Maya Okafor'];

@Component({
  imports: [
    AutocompleteChipsModule,
    BenchCaseComponent,
    JsonPipe,
    MatButtonModule,
    ReactiveFormsModule,
    SharedFieldColorPickerModule,
    SharedFieldSelectModule,
    SharedFieldToggleModule,
    TranslatePipe,
  ],
  templateUrl: './choice-fields.bench.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoiceFieldsBench {
  protected readonly items = names.map((name, index) => new NamedEntity({ id: index + 1, name }));
  protected readonly form = new FormGroup({
    group: new FormControl<number | null>(null, Validators.required),
    isOpen: new FormControl(true),
    people: new FormControl<NamedEntity[]>([]),
    contact: new FormControl<number | null>(null),
    color: new FormControl('#4caf50'),
  });
  protected readonly disabled = new FormControl({ value: 2, disabled: true });
  protected readonly disabledColor = new FormControl({ value: '#ff5722', disabled: true });
  protected readonly chosen = new FormControl(this.items.slice(0, 5));
}
