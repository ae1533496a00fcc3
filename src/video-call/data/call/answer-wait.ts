import { Injectable, inject } from '@angular/core';
import type { Subscription } from 'rxjs';
import { DelayedActions } from '../delayed-actions';
import { StopVideoCall } from '../video-call.actions';
import { DeviceCalls } from '~/native/device-calls';

/** Milliseconds that a call rings, for the caller and for those who are called. */
export const ringingTime = 30_000;

/** The caller's side of the ringing: the tone, and the end of a call that nobody answers. */
@Injectable({ providedIn: 'root' })
export class AnswerWait {
  private readonly device = inject(DeviceCalls);
  private readonly delayed = inject(DelayedActions);
  private wait?: Subscription;

  /** Somebody else has been in the current call. */
  isAnswered = false;

  begin() {
    if (this.isAnswered) return;
    this.wait?.unsubscribe();
    this.wait = this.delayed.dispatch(new StopVideoCall(), ringingTime);
    this.device.startOutgoingSound().catch(() => undefined);
  }

  answer() {
    this.end();
    this.isAnswered = true;
  }

  end() {
    this.isAnswered = false;
    this.wait?.unsubscribe();
    this.device.stopOutgoingSound().catch(() => undefined);
  }
}
