import { computed, signal } from '@angular/core';
import { EMPTY, type Observable, defer, finalize } from 'rxjs';
import { isSecondHalf } from '~/core/gestures/second-half';

/** Milliseconds that a button may wait without a sign of it. */
const patience = 200;
/** The most that systems allow between two clicks that belong together. */
const doubleClickTime = 1000;

/** What a press is about. */
type Topic = string | number | readonly number[];

/**
 * Makes what a press does run once at a time: until the returned work has ended, the same press does nothing. A press
 * about something else runs beside it. A dialog that is still to close returns its closing as well. The button looks
 * disabled by `isSlow`; `isRunning` is for whatever must not happen meanwhile.
 */
export function oneAtATime<Topics extends Topic[]>(act: (...topics: Topics) => Observable<unknown> | void) {
  const running = signal<readonly string[]>([]);
  const isSlow = signal(false);
  let first: MouseEvent | undefined;

  const press = (...topics: Topics) => {
    const key = JSON.stringify(topics);
    if (running().includes(key)) return;
    const click = window.event instanceof MouseEvent ? window.event : undefined;
    if (first && click && isSecond(click, first)) return;
    first = click;
    running.update(keys => [...keys, key]);
    const timer = setTimeout(() => isSlow.set(true), patience);
    const free = () => {
      running.update(keys => keys.filter(other => other !== key));
      isSlow.set(false);
    };
    defer(() => act(...topics) ?? EMPTY)
      .pipe(
        finalize(() => {
          clearTimeout(timer);
          // First the page shows what has come of it.
          setTimeout(free);
        }),
      )
      .subscribe();
  };
  return Object.assign(press, { isRunning: computed(() => !!running().length), isSlow: isSlow.asReadonly() });
}

/** A quick reply may come between the halves of a double press. */
function isSecond(click: MouseEvent, first: MouseEvent) {
  return isSecondHalf(click, first) && click.timeStamp - first.timeStamp < doubleClickTime;
}
