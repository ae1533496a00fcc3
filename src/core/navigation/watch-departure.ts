import { Injector, afterNextRender, computed, inject, signal } from '@angular/core';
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
import { catchFocus } from './catch-focus';

const handovers = [NavigationCancellationCode.Redirect, NavigationCancellationCode.SupersededByNewNavigation];

/**
 * True while the next page's data load. `onReturn` is called when that page doesn't come after all. A page that rests
 * meanwhile has its focus back when it stays.
 */
export function watchDeparture(onReturn?: () => void) {
  const injector = inject(Injector);
  const router = inject(Router);
  let focused: Element | null;
  const leftUrl = signal<string | null>(null);
  router.events.pipe(takeUntilDestroyed()).subscribe(event => {
    if (event instanceof ResolveStart) {
      if (!leftUrl()) focused = document.activeElement;
      leftUrl.set(router.url);
    }
    if (!leftUrl() || !isLast(event)) return;
    const hasReturned = router.url === leftUrl();
    leftUrl.set(null);
    afterNextRender(() => catchFocus(focused as HTMLElement), { injector });
    if (hasReturned) onReturn?.();
  });
  return computed(() => leftUrl() !== null);
}

/** No other navigation takes over from the one that ends so. */
function isLast(event: Event) {
  if (event instanceof NavigationCancel) return !handovers.includes(event.code!);
  return [NavigationEnd, NavigationError, NavigationSkipped].some(type => event instanceof type);
}
