import type { Conversation } from '~/core/models/conversation';

/**
 * Updates the list of active meetings. `conversations` contains all conversations of events in which a call is running.
 */
export class AddActiveMeeting {
  static readonly type = '[Meeting Video Call] Add active meeting';
  constructor(readonly conversations: Conversation[]) {}
}

/** Updates a meeting after the user has joined or dismissed it. The payload is the meeting's conversation. */
export class UpdateActiveMeeting {
  static readonly type = '[Meeting Video Call] update active meeting';
  constructor(readonly payload: Conversation) {}
}
