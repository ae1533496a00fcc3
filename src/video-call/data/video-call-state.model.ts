import type { StateContext } from '@ngxs/store';
import type { VideoCallData } from './video-call-data';
import type { VideoCallDetails } from './video-call-details';

export interface CurrentCall {
  conversationId: number;
  /** Absent while the server is being asked for it. */
  room?: string;
}

export interface IncomingToaster {
  conversationId: number;
  toastrId: number;
}

export interface VideoCallStateModel {
  videoCall: CurrentCall | null;
  /** Opens the meeting window. Never set where the device creates the room. */
  videoCallData: VideoCallData | null;
  /** The window floats instead of filling the page. */
  flyingMode: boolean;
  /** The notices of calls and meetings that are on the screen. */
  incomingToasters: IncomingToaster[];
  isScreenShared: boolean;
  isConferenceJoined: boolean;
  isRecordActive: boolean;
  isRecorderReady: boolean;
  /** Somebody else who records. */
  recordingParticipantName: string | null;
  /** The other members are still to be rung. */
  shouldInvite2Call: boolean;
  videoCallDetails: VideoCallDetails | null;
  /** The conversation whose meeting the phone has open, or 0. */
  deviceCallConversationId: number;
}

export type VideoCallContext = StateContext<VideoCallStateModel>;

/** The fields that end with a call. */
export const noCall = {
  videoCall: null,
  videoCallData: null,
  flyingMode: true,
  isScreenShared: false,
  isConferenceJoined: false,
  isRecordActive: false,
  isRecorderReady: false,
  recordingParticipantName: null,
  shouldInvite2Call: false,
} satisfies Partial<VideoCallStateModel>;
