import { BaseModel } from './base-model';

export class NotificationSilentData extends BaseModel {
  /** Unix seconds. */
  silentUntilTime!: number;

  constructor(record?: Partial<NotificationSilentData>) {
    super(record);
  }
}
