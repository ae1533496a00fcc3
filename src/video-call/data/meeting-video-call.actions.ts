import type { Conversation } from '~/core/models/conversation';

export class UpdateActiveMeeting {
  static readonly type = '[Meeting Video Call] update active meeting';
  constructor(readonly payload: Conversation) {}
}
