import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  type Observable,
  defer,
  delay,
  filter,
  finalize,
  fromEvent,
  map,
  of,
  startWith,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import type { Loss } from '~/core/dialogs/unsaved-changes-dialog.service';

/** What would be lost in a tab. */
interface Answer {
  tab: number;
  losses: Loss[];
}

const question = 'question';

/** Milliseconds without a word: for tabs that sleep, which don't answer, and for those that tell when all has arrived. */
const patience = { asleep: 500, sending: 2_000 };

/**
 * Answers when another tab asks what would be lost here, as long as the caller lives, and once more when the saves have
 * arrived. Gives the same question to the others: the answer tells whether they still have something to lose.
 */
export function joinOtherTabs(
  findLosses: () => ReadonlySet<Loss>,
  arrivals: Observable<unknown>,
): () => Observable<() => boolean> {
  if (!('BroadcastChannel' in window)) return () => of(() => false);
  const channel = new BroadcastChannel('unsaved_work');
  const words = fromEvent<MessageEvent<typeof question | Answer>>(channel, 'message').pipe(map(({ data }) => data));
  const tab = Math.random();
  const others = new Map<number, Loss[]>();
  const losses = () => [...others.values()].flat();
  const haveLosses = () => losses().length > 0;
  const ask = () => channel.postMessage(question);
  const answer = () => channel.postMessage({ tab, losses: [...findLosses()] } satisfies Answer);

  words
    .pipe(
      tap(word => (word === question ? answer() : others.set(word.tab, word.losses))),
      filter(word => word === question),
      switchMap(() => (findLosses().size ? arrivals.pipe(take(1), delay(0)) : EMPTY)), // pages hear a little later
      takeUntilDestroyed(),
      finalize(() => channel.close()),
    )
    .subscribe(answer);
  // Whoever is there is waited for from then on.
  ask();
  answer();

  const getPatience = () => {
    if (losses().some(loss => loss === 'edits' || loss === 'call')) return 0;
    return haveLosses() ? patience.sending : patience.asleep;
  };
  return () =>
    defer(() => {
      if (!others.size) return of(haveLosses);
      others.clear();
      ask();
      return words.pipe(
        startWith(null),
        switchMap(() => timer(getPatience())),
        take(1),
        map(() => haveLosses),
      );
    });
}
