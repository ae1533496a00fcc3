import type { Conversation } from '~/core/models/conversation';

/**
 * Updates the list of active meetings. `conversations` contains all conversations of events in which a call is running.
 */
export class AddActiveMeeting {
  static readonly type = '[Meeting Video Call] Add active meeting';
  constructor(readonly conversations: Conversation[]) {}
}

/** Updates whether the user has joined or dismissed a meeting. */
export class UpdateActiveMeeting {
  static readonly type = '[Meeting Video Call] update active meeting';
  constructor(readonly payload: Conversation) {}
}
