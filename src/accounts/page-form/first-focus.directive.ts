import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { type AbstractControl, NgControl } from '@angular/forms';

/** Takes the focus when its step shows: the button that had it has gone with the step before. */
@Directive({ selector: '[zelFirstFocus]', host: { '(focusout)': 'forgive()' } })
export class FirstFocusDirective {
  private readonly field = inject(NgControl, { self: true, optional: true });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => element.focus());
  }

  protected forgive() {
    if (this.field?.control) forgiveUntyped(this.field.control);
  }
}

/** The focus was put there unasked: to leave the field as it was is no mistake. */
export function forgiveUntyped(control: AbstractControl) {
  if (control.pristine) control.markAsUntouched();
}
