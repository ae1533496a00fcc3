import { type MonoTypeOperatorFunction, type Observable, type Subscription, takeUntil, tap, timer } from 'rxjs';
import { isActedOn } from '~/core/api/acted-on';

/** In milliseconds. */
const firstPause = 1_000;
const longestPause = 60_000;

/** Has a request repeated until it is answered. Whoever sends it in the meantime takes the place of the repetition. */
export class GrowingPauses {
  private pause = firstPause;
  private waiting?: Subscription;

  /** `giveUp` emits when asking has no sense any more. The failure itself goes on. */
  repeatOnFailure<Reply>(askAgain: () => void, giveUp: Observable<unknown>): MonoTypeOperatorFunction<Reply> {
    return tap({
      subscribe: () => this.waiting?.unsubscribe(),
      complete: () => (this.pause = firstPause),
      error: failure => {
        if (isActedOn(failure)) return;
        this.waiting = timer(this.pause).pipe(takeUntil(giveUp)).subscribe(askAgain);
        this.pause = Math.min(this.pause * 2, longestPause);
      },
    });
  }
}
