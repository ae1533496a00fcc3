import { Directive, ElementRef, forwardRef, inject } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/** Gives numbers for number inputs; the form library does so only where a template fixes the type. */
@Directive({
  selector: 'input[valueByType]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ValueByTypeDirective), multi: true }],
})
export class ValueByTypeDirective extends DefaultValueAccessor {
  private readonly element: HTMLInputElement = inject(ElementRef).nativeElement;

  override registerOnChange(callback: (value: unknown) => object) {
    super.registerOnChange((text: string) => callback(this.element.type === 'number' ? numberIn(text) : text));
  }
}

function numberIn(text: string) {
  return text === '' ? null : parseFloat(text);
}
