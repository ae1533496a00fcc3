import { createPropertySelectors, createSelector } from '@ngxs/store';
import type { VideoCallStateModel } from './video-call-state.model';
import { VIDEO_CALL_STATE } from './video-call-state.token';
import { ConversationsSelectors } from '~/chat/data/conversations/conversations.selectors';
import { PlatformCapabilities } from '~/native/platform-capabilities';

const fields = createPropertySelectors<VideoCallStateModel>(VIDEO_CALL_STATE);

export class VideoCallStateSelectors {
  static readonly videoCall = fields.videoCall;
  static readonly videoCallData = fields.videoCallData;
  static readonly videoCallDetails = fields.videoCallDetails;
  static readonly flyingMode = fields.flyingMode;
  static readonly isConferenceJoined = fields.isConferenceJoined;
  static readonly isRecordActive = fields.isRecordActive;
  static readonly recordingParticipantName = fields.recordingParticipantName;

  static readonly canStartRecording = createSelector(
    [VIDEO_CALL_STATE],
    state =>
      state.isRecorderReady &&
      state.isConferenceJoined &&
      !state.isRecordActive &&
      !!state.videoCallData?.isModerator &&
      !state.recordingParticipantName,
  );

  static readonly canStopRecording = createSelector(
    [VIDEO_CALL_STATE],
    state => state.isRecorderReady && state.isConferenceJoined && state.isRecordActive,
  );

  /** Whether the conversation has a running call that the user hasn't joined on this device. */
  static canJoinToCall(conversationId: number) {
    return createSelector(
      [ConversationsSelectors.startedVideoCall, fields.videoCall, fields.deviceCallConversationId],
      (started, call, openOnDevice) => {
        const room = started.find(({ id }) => id === conversationId)?.videoCallRoomName;
        if (!room) return false;
        return PlatformCapabilities.deviceOwnsCall ? conversationId !== openOnDevice : call?.room !== room;
      },
    );
  }

  static canStartCall(conversationId: number) {
    return createSelector(
      [fields.videoCall, fields.deviceCallConversationId],
      (call, openOnDevice) =>
        conversationId !== (PlatformCapabilities.deviceOwnsCall ? openOnDevice : call?.conversationId),
    );
  }
}
