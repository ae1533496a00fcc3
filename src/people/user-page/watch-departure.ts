import { inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  type Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  ResolveStart,
  Router,
} from '@angular/router';

const handovers = [NavigationCancellationCode.Redirect, NavigationCancellationCode.SupersededByNewNavigation];

/** True while the next page's data load. `onReturn` is called when that page doesn't come after all. */
export function watchDeparture(onReturn: () => void) {
  const isDeparting = signal(false);
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    .subscribe(event => {
      if (event instanceof ResolveStart) isDeparting.set(true);
      if (event instanceof NavigationEnd) isDeparting.set(false);
      if (isDeparting() && leadsNowhere(event)) {
        isDeparting.set(false);
        onReturn();
      }
    });
  return isDeparting.asReadonly();
}

function leadsNowhere(event: Event) {
  if (event instanceof NavigationCancel) return !handovers.includes(event.code!);
  return event instanceof NavigationError || event instanceof NavigationSkipped;
}
