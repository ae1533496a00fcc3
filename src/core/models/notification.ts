import type { NotificationType } from '~/core/enums/notifications';
import { BaseTimedEntity } from './base-timed-entity';

export class Notification extends BaseTimedEntity {
  /** Nothing marks a notification that belongs to no team. */
  programId!: number | null;
  notificationType!: NotificationType;
  title!: string;
  /** HTML. */
  detail!: string;
  /** Unix seconds. */
  createTime!: number;
  /** The first one is the id of what the notification is about. */
  routeParams?: number[];
  /** JSON. */
  extraInfo?: string;
  bannerMessage?: string;
  directoryIds?: number[];
  senderId?: number;
  senderFirstName?: string;
  senderLastName?: string;
  senderAvatarUrl?: string;
  /** Dismissed on this device. */
  isPermanentlyDeleted?: boolean;

  constructor(record?: Partial<Notification>) {
    super(record);
  }
}
