import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, defer, finalize, first, fromEvent, map, of, takeUntil, timer } from 'rxjs';

const question = 'question';

/** Milliseconds for which a tab may be silent: one that sleeps doesn't answer. */
const patience = 500;

/**
 * Answers when another tab asks whether something would be lost here, as long as the caller lives, and gives the same
 * question to the others.
 */
export function joinOtherTabs(hasLosses: () => boolean): () => Observable<boolean> {
  if (!('BroadcastChannel' in window)) return () => of(false);
  const channel = new BroadcastChannel('unsaved_work');
  const words = fromEvent<MessageEvent<typeof question | boolean>>(channel, 'message').pipe(map(({ data }) => data));
  const ask = () => channel.postMessage(question);
  let isAlone = true;
  words
    .pipe(
      takeUntilDestroyed(),
      finalize(() => channel.close()),
    )
    .subscribe(word => {
      isAlone = false;
      if (word === question) channel.postMessage(hasLosses());
    });
  // Whoever is there answers, and is waited for from then on.
  ask();
  return () =>
    defer(() => {
      if (isAlone) return of(false);
      ask();
      return words.pipe(
        map(word => word === true),
        takeUntil(timer(patience)),
        first(Boolean, false),
      );
    });
}
