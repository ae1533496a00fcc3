import { ContactsStateSelectors } from './contacts-state.selectors';
import { ContactsState } from './contacts.state';
import { LoadAllContacts, LoadReadMesssageContactIds, OpenContact } from '../chat-contacts.actions';
import { CloseSidenav } from '../chat-layout.actions';
import { ChatSidenavContent } from '../chat.enums';
import { ChatLayoutState } from '../layout/chat-layout.state';
import { ContactListItem } from '~/core/models/contact-list-item';
import { HubAddOrUpdateContacts, HubRemoveChatGroups, HubSynchronization } from '~/hub/hub.actions';
import { aContact, setUpChat } from '~/testing/chat';

const idsOf = (items: { id: number }[]) => items.map(({ id }) => id);

function setUp() {
  const chat = setUpChat();
  const { store, answer } = chat;
  return {
    ...chat,
    load: () => {
      store.dispatch([new LoadAllContacts(), new LoadAllContacts()]);
      answer('Chat/GetContacts', [aContact(3), aContact(1), aContact(2), aContact(4, { isPermanentlyDeleted: true })]);
    },
    byName: () => idsOf(store.selectSnapshot(ContactsState.all)),
    rows: () => idsOf(store.selectSnapshot(ContactsState.contacts)),
  };
}

it('loads once, whatever the hub has said before', () => {
  const { store, http, load, byName } = setUp();
  store.dispatch(new HubAddOrUpdateContacts([aContact(9)]));
  load();
  store.dispatch(new LoadAllContacts());
  http.verify();
  expect(byName()).toEqual([1, 2, 3]);
});

it('keeps a changed contact in its place by name, and its row last', () => {
  const { store, load, byName, rows } = setUp();
  load();
  store.dispatch(new HubAddOrUpdateContacts([aContact(1, { isPermanentlyDeleted: true })]));
  expect(byName()).toEqual([1, 2, 3]);
  expect(rows()).toEqual([2, 3, 1]);
});

it('drops whom a synchronization names without keeping them', () => {
  const { store, load, byName, rows } = setUp();
  load();
  const persons = [aContact(2, { isPermanentlyDeleted: true }), aContact(5, { firstName: 'Ann' }), aContact(6)];
  store.dispatch(new HubSynchronization({ updateTime: 1, contacts: [{ id: 2 }, { id: 3 }, { id: 5 }], persons }));
  expect(byName()).toEqual([5, 1]);
  expect(rows()).toEqual([1, 5]);
});

it('opens the panel of a chosen person or group, and forgets the choice with it', () => {
  const { store, load } = setUp();
  load();
  const choose = (isGroup: boolean) => store.dispatch(new OpenContact(new ContactListItem({ id: 2, isGroup })));
  const panel = () => store.selectSnapshot(ChatLayoutState.sidenavContent);
  const person = () => store.selectSnapshot(ContactsStateSelectors.selected);

  choose(false);
  store.dispatch(new HubRemoveChatGroups([2]));
  expect(panel()).toBe(ChatSidenavContent.Profile);
  expect(person()).toMatchObject({ id: 2, activeUser: true });
  store.dispatch(new CloseSidenav());
  expect([panel(), person()]).toEqual([null, null]);

  choose(true);
  expect([panel(), person()]).toEqual([ChatSidenavContent.GroupMembers, null]);
  store.dispatch(new HubRemoveChatGroups([2]));
  expect(store.selectSnapshot(ContactsStateSelectors.selectedGroupId)).toBe(0);
});

describe('the readers of a message', () => {
  const path = (id: number) => `Chat/GetReadMesssageContacts/${id}`;

  it.each([
    [1, 3, [2, 3], 2],
    [2, 3, [3], 1],
    [2, 1, [3], 0],
  ])('leave out the sender %i and oneself, of %i', (senderId, personsCanReadMessageCount, readers, others) => {
    const { store, load, answer } = setUp();
    load();
    store.dispatch(new LoadReadMesssageContactIds(7, senderId));
    answer(path(7), { readMessagePersonIds: [3, 2, 1], personsCanReadMessageCount });
    expect(idsOf(store.selectSnapshot(ContactsStateSelectors.readMessageContacts))).toEqual(readers);
    expect(store.selectSnapshot(ContactsStateSelectors.canReadMessageCount)).toBe(others);
  });

  it('are never those of another message', () => {
    const { store, answer } = setUp();
    const reply = { readMessagePersonIds: [2], personsCanReadMessageCount: 3 };
    store.dispatch(new LoadReadMesssageContactIds(6, 1));
    answer(path(6), reply);
    store.dispatch([new LoadReadMesssageContactIds(7, 1), new LoadReadMesssageContactIds(8, 1)]);
    answer(path(8), null, 500);
    answer(path(7), reply);
    expect(store.selectSnapshot(ContactsState.readMesssageContacts)).toBeNull();
  });
});
