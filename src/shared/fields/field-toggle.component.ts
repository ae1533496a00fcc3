import { ChangeDetectionStrategy, Component, input, output, viewChild } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { BaseValueAccessor } from './base-value-accessor';

@Component({
  selector: 'zel-field-toggle',
  imports: [MatSlideToggle],
  templateUrl: './field-toggle.component.html',
  styleUrls: ['./field.scss', './field-toggle.component.scss'],
  host: { '[attr.aria-labelledby]': 'null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldToggleComponent extends BaseValueAccessor {
  readonly text = input<string>();
  /** Names the switch where its label stands elsewhere on the screen. */
  readonly labelledBy = input('', { alias: 'aria-labelledby' });

  readonly change = output<boolean>();

  private readonly toggle = viewChild(MatSlideToggle);

  override writeValue(value: unknown) {
    super.writeValue(value);
    // The binding alone would miss a value that is put back while the switch is being flipped.
    const toggle = this.toggle();
    if (toggle) toggle.checked = !!value;
  }

  protected flip(isOn: boolean) {
    this.onChange(isOn);
    this.change.emit(isOn);
  }
}
