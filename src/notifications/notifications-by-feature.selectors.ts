import { createSelector } from '@ngxs/store';
import { NotificationHelper } from './notification.helper';
import { NotificationsByFeatureState } from './notifications-by-feature.state';
import { NotificationType } from '~/core/enums/notifications';
import { Notification } from '~/core/models/notification';

type NotificationsByItem = ReadonlyMap<number, Notification>;

export class NotificationsByFeatureSelectors {
  static readonly notifications = createSelector(
    [NotificationsByFeatureState.notifications],
    notifications => notifications,
  );

  /** Notifications about quizzes. Their texts contain the day on which the quiz ends. */
  static readonly quizNotifications = createSelector(
    [NotificationsByFeatureState.notifications, NotificationsByFeatureState.type],
    (notifications, type): NotificationsByItem =>
      type === NotificationType.Quiz ? addQuizEndDatesToDetails(notifications) : new Map(),
  );

  /** Ids of the folders that contain an item with an unseen notification. */
  static readonly directoryBadges = createSelector([NotificationsByFeatureState.notifications], notifications =>
    [...notifications.values()].flatMap(({ directoryIds }) => directoryIds ?? []),
  );
}

function addQuizEndDatesToDetails(notifications: NotificationsByItem) {
  return new Map(
    [...notifications].map(([id, notification]) => [
      id,
      new Notification({ ...notification, detail: NotificationHelper.getQuizDetails(notification) }),
    ]),
  );
}
