import { type WritableSignal, signal } from '@angular/core';

const minute = 60_000;
let time: WritableSignal<number> | undefined;

/** The time in milliseconds, read anew every minute: whatever shows passing time reads it and so follows. */
export function clock() {
  time ??= startTicking();
  return time();
}

function startTicking() {
  const now = signal(Date.now());
  setInterval(() => now.set(Date.now()), minute);
  return now;
}
