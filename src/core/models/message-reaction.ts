import type { MessageReactionKind } from '~/core/enums/chat';
import { BaseTimedEntity } from './base-timed-entity';

export class MessageReaction extends BaseTimedEntity {
  messageId!: number;
  personId!: number;
  react!: MessageReactionKind;

  constructor(record?: Partial<MessageReaction>) {
    super(record);
  }
}
