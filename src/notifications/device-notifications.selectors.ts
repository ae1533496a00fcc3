import { createSelector } from '@ngxs/store';
import { DeviceNotificationsState } from './device-notifications.state';

export class DeviceNotificationsSelectors {
  static readonly updateAppNotification = DeviceNotificationsState.updateAppNotification;

  static readonly updateAppNotificationExist = createSelector(
    [DeviceNotificationsState.updateAppNotification],
    notification => !!notification && !notification.isPermanentlyDeleted,
  );
}
