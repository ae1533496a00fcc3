import { DestroyRef, Injectable, inject } from '@angular/core';
import type { CurrentCall, VideoCallContext } from '../video-call-state.model';
import { LeftCurrentVideoConference, StopVideoCall } from '../video-call.actions';

/** Of all the calls in one browser's windows only the one that was joined last goes on. */
@Injectable({ providedIn: 'root' })
export class OnlyCall {
  private readonly channel = 'BroadcastChannel' in window ? new BroadcastChannel('joined_call') : null;
  /** Also while its meeting loads anew. */
  private joined: CurrentCall | null = null;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.channel?.close());
  }

  endOthers(conversationId: number, call: CurrentCall | null) {
    this.joined = call;
    this.channel?.postMessage(conversationId);
  }

  follow({ getState, dispatch }: VideoCallContext) {
    if (!this.channel) return;
    this.channel.onmessage = ({ data: conversationId }: MessageEvent<number>) => {
      const { videoCall } = getState();
      if (!videoCall || videoCall !== this.joined) return;
      // The server need not hear of an end when the person is still in the same call.
      const isSame = videoCall.conversationId === conversationId;
      dispatch(isSame ? new StopVideoCall() : new LeftCurrentVideoConference(videoCall.room));
    };
  }
}
