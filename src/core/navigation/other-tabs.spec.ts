import { TestBed } from '@angular/core/testing';
import { NEVER, type Observable, map, timer } from 'rxjs';
import { joinOtherTabs } from './other-tabs';
import type { Loss } from '~/core/dialogs/unsaved-changes-dialog.service';

class Channel extends EventTarget {
  private static readonly open = new Set<Channel>();

  constructor() {
    super();
    Channel.open.add(this);
  }

  postMessage(data: unknown) {
    const others = [...Channel.open].filter(other => other !== this);
    for (const other of others) setTimeout(() => other.dispatchEvent(new MessageEvent('message', { data })));
  }

  close() {
    Channel.open.delete(this);
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('BroadcastChannel', Channel);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function open(losses: Loss[] = [], arrivals: Observable<unknown> = NEVER) {
  const held = new Set(losses);
  const arriving = arrivals.pipe(map(() => held.clear()));
  return TestBed.runInInjectionContext(() => joinOtherTabs(() => held, arriving));
}

it.each<[string, (() => unknown)[], number, boolean, boolean]>([
  ['no other tab', [], 0, false, false],
  ['idle ones', [open, open], 500, false, false],
  ['one with edits', [open, () => open(['edits']), () => open(['sending'])], 0, true, true],
  ['one in a call', [() => open(['call'])], 0, true, true],
  ['one whose save arrives soon', [open, () => open(['sending'], timer(1000))], 1500, false, false],
  ['one whose save takes long', [open, () => open(['sending'], timer(4000))], 2000, true, false],
])('beside %s', (_, others, time, isLossThere, isItLater) => {
  const ask = open();
  others.forEach(open => open());
  vi.advanceTimersByTime(100);
  const pressedAt = Date.now();
  const answers: unknown[] = [];
  ask().subscribe(haveLosses => {
    answers.push(Math.round((Date.now() - pressedAt) / 100) * 100, haveLosses());
    setTimeout(() => answers.push(haveLosses()), 5000);
  });
  vi.advanceTimersByTime(10_000);
  expect(answers).toEqual([time, isLossThere, isItLater]);
});
