import type { NotificationType } from '~/core/enums/notifications';
import { BaseTimedEntity } from './base-timed-entity';

export class NotificationSetting extends BaseTimedEntity {
  programId!: number;
  notificationType!: NotificationType;
  isNotificationInactive!: boolean;
  name?: string;
  checked?: boolean;
  /** The kind's feature is switched on. */
  enabled?: boolean;

  constructor(record?: Partial<NotificationSetting>) {
    super(record);
  }
}
