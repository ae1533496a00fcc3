import type { NotificationSetting } from './notification-setting';

export class ProgramNotificationSettings {
  programId!: number;
  settings!: NotificationSetting[];

  constructor(record?: Partial<ProgramNotificationSettings>) {
    Object.assign(this, record);
  }
}
