import { Directive, ElementRef, forwardRef, inject } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/**
 * Gives numbers for number inputs; the form library does so only where a template fixes the type.
 * Phone numbers and addresses lose the blanks that a paste brings along; browsers see to that for `type="email"` alone.
 */
@Directive({
  selector: 'input[valueByType]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ValueByTypeDirective), multi: true }],
})
export class ValueByTypeDirective extends DefaultValueAccessor {
  private readonly element: HTMLInputElement = inject(ElementRef).nativeElement;

  override registerOnChange(callback: (value: unknown) => object) {
    super.registerOnChange((text: string) => callback(valueOf(text, this.element)));
  }
}

function valueOf(text: string, element: HTMLInputElement) {
  if (element.type === 'number') return text === '' ? null : parseFloat(text);
  return element.matches('[type=tel], [inputmode=email]') ? text.trim() : text;
}
