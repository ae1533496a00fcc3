import { BaseTimedEntity } from './base-timed-entity';

export class MessageReaction extends BaseTimedEntity {
  messageId!: number;
  personId!: number;
  react!: string;

  constructor(record?: Partial<MessageReaction>) {
    super(record);
  }
}
