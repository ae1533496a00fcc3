import { StateToken } from '@ngxs/store';

/** What the floating window shows. */
export interface VideoCallStateModel {
  videoCallData: object | null;
  flyingMode: boolean;
  isRecordActive: boolean;
  recordingParticipantName: string | null;
}

export const VIDEO_CALL_STATE = new StateToken<VideoCallStateModel>('videoCallState');
