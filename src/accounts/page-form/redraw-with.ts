import { ChangeDetectorRef, type Signal, effect, inject } from '@angular/core';
import type { AbstractControl } from '@angular/forms';

/** A control's errors are no signals: a component that shows those of a given control has to hear of them. */
export function redrawWith(control: Signal<AbstractControl>) {
  const changeDetector = inject(ChangeDetectorRef);
  effect(onCleanup => {
    const events = control().events.subscribe(() => changeDetector.markForCheck());
    onCleanup(() => events.unsubscribe());
  });
}
