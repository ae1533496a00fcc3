import { createSelector } from '@ngxs/store';
import { NotificationState } from './notification.state';
import { ChatState } from '~/chat/data/chat.state';

export class NotificationPanelSelectors {
  static readonly count = createSelector([NotificationState.all], all =>
    all.reduce((sum, { count }) => sum + count, 0),
  );

  static readonly globalNotificationsCount = createSelector(
    [NotificationState.all],
    all => all.find(({ programId }) => programId === null)?.count ?? 0,
  );

  static readonly allCount = createSelector(
    [NotificationPanelSelectors.count, ChatState.unreadCount],
    (notifications, messages) => notifications + messages,
  );
}
