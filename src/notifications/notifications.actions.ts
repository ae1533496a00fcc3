import type { NotificationType } from '~/core/enums/notifications';
import type { Notification } from '~/core/models/notification';
import type { NotificationCount } from '~/core/models/notification-count';
import type { NotificationSetting } from '~/core/models/notification-setting';

export class GetNotificationSilentData {
  static readonly type = '[Notifications] get notification silent data';
}

export class SaveNotificationSilentData {
  static readonly type = '[Notifications] save notification silent data';
  /** Snoozes notifications for `duration` minutes from now. */
  constructor(readonly duration: number) {}
}

export class NotificationsGetPersonNotifications {
  static readonly type = '[Notifications] get person notifications';
  constructor(readonly programId: number | null) {}
}

export class SyncNotifications {
  static readonly type = '[Notifications] sync notifications';
}

export class GetCount {
  static readonly type = '[Notifications] get count';
}

export class LazyLoadPersonNotifications {
  static readonly type = '[Notifications] lazy load person notifications';
  constructor(readonly programId: number | null) {}
}

export class GetNotificationsSettings {
  static readonly type = '[Notifications] get notifications settings';
}

export class DeleteNotification {
  static readonly type = '[Notifications] delete notification';
  constructor(readonly notification: Notification) {}
}

export class NotificationsDeleteAllNotifications {
  static readonly type = '[Notifications] delete all notifications';
}

export class NotificationsDeleteNotificationsByProgramId {
  static readonly type = '[Notifications] delete notifications by programId';
  constructor(readonly programId: number | null) {}
}

export class HideNotification {
  static readonly type = '[Notifications] Hide notification';
  constructor(readonly notification: Notification) {}
}

export class SetOnlySettingsOpened {
  static readonly type = '[Notifications] Set OnlySettingsOpened';
  constructor(readonly payload: boolean) {}
}

export class HideAllNotification {
  static readonly type = '[Notifications] Hide all notification';
}

export class HideNotificationsByProgramId {
  static readonly type = '[Notifications] Hide notifications by programId';
  constructor(readonly programId: number | null) {}
}

export class UndoHideAllNotification {
  static readonly type = '[Notifications] Undo hide all notification';
  constructor(readonly countNotifications: NotificationCount[]) {}
}

export class UndoHideNotification {
  static readonly type = '[Notifications] Undo hide notification';
  constructor(readonly notification: Notification) {}
}

export class UndoHideNotificationsByProgramId {
  static readonly type = '[Notifications] Undo hide notifications by programId';
  constructor(
    readonly programId: number | null,
    readonly notificationCount: number,
  ) {}
}

export class NotificationsGetNotificationsByRouteParams {
  static readonly type = '[Notifications] get notifications by route params';
  constructor(
    readonly notificationType: NotificationType,
    readonly routeParams: number[],
  ) {}
}

export class DismissNotificationsByRouteParam {
  static readonly type = '[Notifications] dismiss notifications by route param';
  constructor(readonly routeParam: number) {}
}

export class SaveNotificationSettings {
  static readonly type = '[Notifications] Save notification settings';
  constructor(readonly notificationSettings: NotificationSetting) {}
}

export class DisableNotificationsByProgramId {
  static readonly type = '[Notifications] Disable notifications by programId ';
  constructor(
    readonly payload: boolean,
    readonly programId: number,
  ) {}
}

export class SetOpenedProgramId {
  static readonly type = '[Notifications] Set opened program id';
  constructor(readonly payload: number | null) {}
}

export class GetOpenedProgramFeatures {
  static readonly type = '[Notifications] get opened program features';
  constructor(readonly payload: number) {}
}

export class SetDefaultCountNotifications {
  static readonly type = '[Notifications] Set default count notifications';
}
