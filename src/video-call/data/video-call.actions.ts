import type { FeatureKind } from '~/core/enums/features';

export class LoadVideoCallDetails {
  static readonly type = '[Video Call] Load video call details';
}

export class GoToConversation {
  static readonly type = '[Video Call] Go to conversation';
  constructor(readonly conversationId: number) {}
}

export class ParticipantJoined {
  static readonly type = '[Video Call] Participant joined';
}

export class JoinedToVideoConference {
  static readonly type = '[Video Call] Joined to video conference';
  constructor(readonly conversationId: number) {}
}

export class LeftCurrentVideoConference {
  static readonly type = '[Video Call] Left current video conference';
  constructor(readonly room: string) {}
}

export class ClearVideoCallInfo {
  static readonly type = '[Video Call] Clear video call info';
  constructor(readonly conversationId: number) {}
}

export class VideoCallWasOpenedOnDevise {
  static readonly type = '[Video Call] Video call was opened on devise';
  constructor(readonly conversationId: number) {}
}

export class StartVideoCallInConversation {
  static readonly type = '[Video Call] Start video call in conversation';
  constructor(
    readonly conversationId: number,
    readonly fromFeature: FeatureKind,
    readonly isStartCall: boolean,
  ) {}
}

export class JoinToVideoCall {
  static readonly type = '[Video Call] Join to video call';
  constructor(
    readonly conversationId: number,
    readonly fromFeature: FeatureKind,
  ) {}
}
