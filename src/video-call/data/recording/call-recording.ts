import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { switchMap, timer } from 'rxjs';
import { RecordingUploadService } from './recording-upload.service';
import type { VideoCallContext } from '../video-call-state.model';
import { LoseRecordVideoCall, SaveRecordVideoCall } from '../video-call.actions';
import { Failures } from '~/core/api/failures';
import { PendingSaves } from '~/core/api/pending-saves';

/** Milliseconds that the recorder gets to hand over its last chunk. */
const saveDelay = 1000;

@Injectable({ providedIn: 'root' })
export class CallRecording {
  private readonly uploads = inject(RecordingUploadService);
  private readonly failures = inject(Failures);
  private readonly saves = inject(PendingSaves);
  private readonly destroyRef = inject(DestroyRef);

  start({ getState, patchState, dispatch }: VideoCallContext) {
    const { videoCall, isRecordActive } = getState();
    if (isRecordActive) return;
    this.uploads.start(videoCall?.conversationId ?? 0, () => dispatch(new LoseRecordVideoCall()));
    patchState({ isRecordActive: true });
  }

  add(chunk: Blob | undefined) {
    this.uploads.enqueue(chunk);
  }

  /** Whoever leaves waits until the recording has arrived. */
  stop({ getState, patchState, dispatch }: VideoCallContext) {
    if (!getState().isRecordActive) return;
    patchState({ isRecordActive: false });
    const save = new SaveRecordVideoCall(this.uploads.uuid);
    const saved = timer(saveDelay).pipe(switchMap(() => dispatch(save)));
    this.saves.count(saved, { outlivesTeam: true }).pipe(takeUntilDestroyed(this.destroyRef)).subscribe();
  }

  async save(uuid: string | undefined) {
    if (!(await this.uploads.finalize(uuid))) this.failures.tell(null, 'CHAT.VIDEOCALL.RECORDING_UPLOAD_FAILED');
  }
}
