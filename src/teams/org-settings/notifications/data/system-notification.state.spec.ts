import { SystemNotification } from './system-notification';
import * as SystemNotificationActions from './system-notification.actions';
import { SystemNotificationState } from './system-notification.state';
import { SearchRequest } from '~/core/models/search-request';
import { setUpSignedIn } from '~/testing/signed-in';

function setUp() {
  const session = setUpSignedIn([SystemNotificationState]);
  const systemNotificationList = [300, 200, 100].map((sendTime, index) => ({ id: index + 1, sendTime }));
  session.hold({ systemNotificationState: { systemNotificationList } });
  const ids = () => session.store.selectSnapshot(SystemNotificationState.systemNotificationList).map(({ id }) => id);
  return { ...session, ids };
}

describe('the list of system notifications', () => {
  it.each([
    [400, [9, 1, 2, 3]],
    [200, [1, 9, 2, 3]],
    [50, [1, 2, 3, 9]],
  ])('takes a new one for the time %i in its place', (sendTime, order) => {
    const { store, answer, ids } = setUp();
    const notification = new SystemNotification({ title: 'Pause', sendTime });
    store.dispatch(new SystemNotificationActions.CreateSystemNotification(notification));
    answer('SystemNotificationList/Get', []);
    answer('SystemNotification/Create', { id: 9, sendTime });
    expect(ids()).toEqual(order);
  });

  it('shows the rows of the last search, whichever reply comes last', () => {
    const { store, http, ids } = setUp();
    for (const query of ['a', 'ab']) {
      store.dispatch(new SystemNotificationActions.GetSystemNotificationList(new SearchRequest({ query })));
    }
    const [first, last] = http.match('/api/SystemNotificationList/Get');
    last.flush([{ id: 2 }]);
    first.flush([{ id: 1 }, { id: 2 }]);
    expect(ids()).toEqual([2]);
  });

  it('is without what was deleted even when it can’t be loaded again', () => {
    const { store, answer, ids } = setUp();
    store.dispatch(new SystemNotificationActions.DeleteSystemNotifications([1, 3], new SearchRequest()));
    answer('SystemNotification/Delete', null, 204);
    answer('SystemNotificationList/Get', null, 500);
    expect(ids()).toEqual([2]);
  });

  it('leaves alone what another administrator has changed in a notification meanwhile', () => {
    const { store, http, answer } = setUp();
    const loaded = new SystemNotification({ id: 2, title: 'Pause', message: '<p>Tonight</p>', sendTime: 200 });
    const edited = new SystemNotification({ ...loaded, title: 'Short pause' });
    store.dispatch(new SystemNotificationActions.UpdateSystemNotification(edited, loaded));
    const latest = { ...loaded, message: '<p>Tomorrow</p>', sendTime: 300 };
    answer('SystemNotification/Get/2', latest);
    const { body } = http.expectOne('/api/SystemNotification/Update').request;
    expect(body).toEqual({ ...latest, title: 'Short pause' });
  });
});
