import { SystemNotificationState } from './system-notification.state';

export class SystemNotificationSelectors {
  static readonly systemNotificationList = SystemNotificationState.systemNotificationList;
}
