import type { Notification } from '~/core/models/notification';

/** A push notification that the user has tapped. */
export type PushNotification = Notification & { notificationId?: number };
