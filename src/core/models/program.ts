import { BaseTimedEntity } from './base-timed-entity';

export class Program extends BaseTimedEntity {
  name!: string;
  logo?: string;
  ownerId!: number;
  isChatEnabled!: boolean;
  isSystem?: boolean;
  isPermanentlyDeleted?: boolean;
  notificationsCount?: number;

  constructor(record?: Partial<Program>) {
    super(record);
  }
}
