import type { Notification } from '~/core/models/notification';

export class AddNewBannerNotification {
  static readonly type = '[Banner notification] Add new banner notification';
  constructor(readonly payload: Notification) {}
}

export class BannerNotificationClear {
  static readonly type = '[Banner notification] Clear';
}
