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
  /** Id of the element that labels the toggle, if the label is elsewhere on the page. */
  readonly labelledBy = input('', { alias: 'aria-labelledby' });

  readonly change = output<boolean>();

  private readonly toggle = viewChild(MatSlideToggle);

  override writeValue(value: unknown) {
    super.writeValue(value);
    // Updates the toggle directly. If the form resets its value right after a click, the binding in the template sees
    // no change, and the toggle would stay switched.
    const toggle = this.toggle();
    if (toggle) toggle.checked = !!value;
  }

  protected updateFormValue(isOn: boolean) {
    this.onChange(isOn);
    this.change.emit(isOn);
  }
}
