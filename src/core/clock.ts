import { type WritableSignal, signal } from '@angular/core';

const minute = 60_000;
let time: WritableSignal<number> | undefined;

/** The time in milliseconds, read anew at every whole minute: whatever shows passing time reads it and so follows. */
export function clock() {
  time ??= startTicking();
  return time();
}

function startTicking() {
  const now = signal(Date.now());
  const waitForMinute = () => setTimeout(tick, minute - (Date.now() % minute));
  let timer = waitForMinute();
  function tick() {
    clearTimeout(timer);
    now.set(Date.now());
    timer = waitForMinute();
  }
  // Timers are late in pages that nobody saw for a while.
  document.addEventListener('visibilitychange', tick);
  return now;
}
