import type { NotificationType } from '~/core/enums/notifications';
import { BaseEntity } from '~/core/models/base-entity';

/** A message to every user. One that isn't stored yet has no id, or 0. */
export class SystemNotification extends BaseEntity {
  notificationType!: NotificationType;
  title!: string;
  /** HTML. */
  message!: string;
  /** Unix seconds. */
  sendTime!: number;
  isSent?: boolean;

  constructor(record?: Partial<SystemNotification> | null) {
    super(record);
  }
}
