import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, defer, filter, finalize, fromEvent, map, merge, of, take, timer } from 'rxjs';

enum Word {
  Question = 'question',
  Loss = 'loss',
}

/** Milliseconds for which a tab may be silent: one that sleeps doesn't answer. */
const patience = 500;

/**
 * Answers when another tab asks whether something would be lost here, as long as the caller lives, and gives the same
 * question to the others.
 */
export function joinOtherTabs(hasLosses: () => boolean): () => Observable<boolean> {
  if (!('BroadcastChannel' in window)) return () => of(false);
  const channel = new BroadcastChannel('unsaved_work');
  const heard = (word: Word) => fromEvent<MessageEvent>(channel, 'message').pipe(filter(({ data }) => data === word));
  heard(Word.Question)
    .pipe(
      filter(() => hasLosses()),
      takeUntilDestroyed(),
      finalize(() => channel.close()),
    )
    .subscribe(() => channel.postMessage(Word.Loss));
  return () =>
    defer(() => {
      channel.postMessage(Word.Question);
      const answer = heard(Word.Loss).pipe(map(() => true));
      return merge(answer, timer(patience).pipe(map(() => false))).pipe(take(1));
    });
}
