import { Injectable, inject } from '@angular/core';
import { RecordingUploadService } from './recording-upload.service';
import { DelayedActions } from '../delayed-actions';
import type { VideoCallContext } from '../video-call-state.model';
import { LoseRecordVideoCall, SaveRecordVideoCall } from '../video-call.actions';
import { Failures } from '~/core/api/failures';

/** Milliseconds that the recorder gets to hand over its last chunk. */
const saveDelay = 1000;

@Injectable({ providedIn: 'root' })
export class CallRecording {
  private readonly uploads = inject(RecordingUploadService);
  private readonly delayed = inject(DelayedActions);
  private readonly failures = inject(Failures);

  start({ getState, patchState, dispatch }: VideoCallContext) {
    const { videoCall, isRecordActive } = getState();
    if (isRecordActive) return;
    this.uploads.start(videoCall?.conversationId ?? 0, () => dispatch(new LoseRecordVideoCall()));
    patchState({ isRecordActive: true });
  }

  add(chunk: Blob | undefined) {
    this.uploads.enqueue(chunk);
  }

  stop({ getState, patchState }: VideoCallContext) {
    if (!getState().isRecordActive) return;
    patchState({ isRecordActive: false });
    this.delayed.dispatch(new SaveRecordVideoCall(this.uploads.uuid), saveDelay);
  }

  async save(uuid: string | undefined) {
    if (!(await this.uploads.finalize(uuid))) this.failures.tell(null, 'CHAT.VIDEOCALL.RECORDING_UPLOAD_FAILED');
  }
}
