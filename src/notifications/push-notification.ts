import type { Notification } from '~/core/models/notification';

/** A tapped push, as the notification that it announced. */
export type PushNotification = Notification & { notificationId?: number };
