import { NotificationPanelSelectors } from './notification-panel.selectors';
import { NotificationState } from './notification.state';
import { GetCount } from './notifications.actions';
import { LoadUnreadMessagesCount } from '~/chat/data/chat.actions';
import { ChatStates } from '~/chat/data/chat-states';
import { setUpStore } from '~/testing/store';

it('adds up what the server counts, team by team and beyond', () => {
  const { store, http } = setUpStore([NotificationState, ...ChatStates]);
  const count = (...counts: [programId: number | null, count: number][]) => {
    store.dispatch(new GetCount());
    http.expectOne('/api/Notification/GetCount').flush(counts.map(([programId, count]) => ({ programId, count })));
    return [
      store.selectSnapshot(NotificationPanelSelectors.count),
      store.selectSnapshot(NotificationPanelSelectors.globalNotificationsCount),
    ];
  };
  store.dispatch(new LoadUnreadMessagesCount());
  http.expectOne('/api/Chat/GetUnreadCount').flush({ count: 4 });

  expect(count([1, 3], [null, 2])).toEqual([5, 2]);
  expect(count([2, 1], [1, 2])).toEqual([3, 0]);
  expect(store.selectSnapshot(NotificationPanelSelectors.allCount)).toBe(7);
});
