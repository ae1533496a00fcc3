import { IpcState } from './ipc.state';
import { LoadCurrentUser } from '~/core/session/current-user.actions';
import { HubSetUsersOnline } from '~/hub/hub.actions';
import { HubState } from '~/hub/hub.state';
import { setUpSessionSlices } from '~/testing/session-slices';

const shell = window as { require?: unknown };

afterEach(() => delete shell.require);

it('tells the shell of each change of the own availability once; whoever is not online counts as offline', () => {
  const send = vi.fn();
  shell.require = () => ({ ipcRenderer: { on: vi.fn(), send } });
  const { store, answer } = setUpSessionSlices([HubState, IpcState]);
  store.dispatch(new LoadCurrentUser());
  answer('Authorization/GetCurrent', { id: 1 });

  const [ann, bob] = [1, 2].map(personId => ({ personId, availabilityStatus: 0 }));
  for (const people of [[ann, bob], [bob, ann], [bob]]) store.dispatch(new HubSetUsersOnline(people));
  expect(send.mock.calls).toEqual([
    ['UpdateStatus', 3],
    ['UpdateStatus', 0],
    ['UpdateStatus', 3],
  ]);
});
