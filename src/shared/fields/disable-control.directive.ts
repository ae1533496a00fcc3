import { Directive, type Signal, effect, inject, input } from '@angular/core';
import { type AbstractControl, NgControl } from '@angular/forms';

@Directive({ selector: '[disableControl]' })
export class DisableControlDirective {
  private readonly ngControl = inject(NgControl, { self: true });

  readonly disableControl = input.required({ transform: (value: unknown) => !!value });

  constructor() {
    disableBy(this.disableControl, () => this.ngControl.control!, { onlySelf: true });
  }
}

/** Disables and enables a control as the signal says; undefined leaves it to the form. */
export function disableBy(
  isDisabled: Signal<boolean | undefined>,
  control: () => AbstractControl,
  options?: { onlySelf: boolean },
) {
  effect(() => {
    const disabled = isDisabled();
    if (disabled === undefined || disabled === control().disabled) return;
    if (disabled) control().disable(options);
    else control().enable(options);
  });
}
