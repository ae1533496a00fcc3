import { createSelector } from '@ngxs/store';

/** What the floating window shows; nothing until calls can be made. */
export class VideoCallStateSelectors {
  static readonly videoCallData = createSelector([], () => null as object | null);
  static readonly flyingMode = createSelector([], () => false);
  static readonly isRecordActive = createSelector([], () => false);
  static readonly recordingParticipantName = createSelector([], () => null as string | null);
}
