import { BaseEntity } from './base-entity';

export class BaseConversation extends BaseEntity {}
