import { Injectable, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import {
  Observable,
  type Subscription,
  combineLatest,
  debounce,
  filter,
  map,
  merge,
  shareReplay,
  take,
  timer,
} from 'rxjs';
import { PendingRequests } from '~/core/loading-bar/pending-requests';
import { isVacant } from '~/core/navigation/framed-page';

/** Milliseconds after which everything comes, whatever still holds up the first page. */
const patience = 4_000;

/** The frame is on the screen, and nothing else has been asked for after it. */
const afterFrame = new Observable<void>(waiting => {
  let pause: ReturnType<typeof setTimeout>;
  const frame = requestAnimationFrame(() => (pause = setTimeout(() => waiting.next(), 50)));
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(pause);
  };
});

/** Lets wait what nobody sees yet, so that the page in the address stands sooner. */
@Injectable({ providedIn: 'root' })
export class FirstPage {
  private readonly router = inject(Router);
  private readonly requests = toObservable(inject(PendingRequests).count);
  private readonly navigation = toObservable(this.router.currentNavigation);

  /** Nothing is awaited any more, and what has come has been painted. */
  private readonly quiet = combineLatest([this.requests, this.navigation]).pipe(
    map(([requests, navigation]) => !requests && !navigation && this.router.navigated && !isVacant(this.router.url)),
    debounce(() => afterFrame),
    filter(Boolean),
  );

  readonly standing = merge(this.quiet, timer(patience)).pipe(
    take(1),
    map((): void => undefined),
    shareReplay(1),
  );
  readonly stands = toSignal(this.standing.pipe(map(() => true)), { initialValue: false });

  afterwards(happen: () => void): Subscription {
    return this.standing.subscribe(happen);
  }
}
