import { Directive, ElementRef, forwardRef, inject } from '@angular/core';
import { DefaultValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

export function withoutMarks(text: string) {
  return text.replace(/\p{Cf}/gu, '').replaceAll('\u2011', '-');
}

/**
 * Gives numbers for number inputs; the form library does so only where a template fixes the type.
 * Phone numbers and addresses lose what a paste brings along unseen: blanks, marks and hyphens that hold a line together.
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
  return element.matches('[type=tel], [type=email], [inputmode=email]') ? withoutMarks(text).trim() : text;
}
