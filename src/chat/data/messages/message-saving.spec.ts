import * as ChatMessagesActions from '../chat-messages.actions';
import { HubMessageSaved } from '~/hub/hub.actions';
import { aMessage } from '~/testing/chat';
import { setUpOpenChat } from '~/testing/open-chat';

const pageFrom = (skip: number) => [
  new ChatMessagesActions.SetSearchSavedMessages({ skip, limit: 2 }),
  new ChatMessagesActions.LazyLoadSavedMessages(),
];

function setUp() {
  const chat = setUpOpenChat();
  chat.store.dispatch(new ChatMessagesActions.GetSavedMessagesCount(false));
  chat.request('Chat/GetSavedMessagesCount').flush({ count: 3 });
  return { ...chat, saved: () => chat.state().savedMessages.map(({ indexNumber }) => indexNumber) };
}

describe('saved messages', () => {
  it('come page by page, each once, and nothing that is held is asked for', () => {
    const { store, http, request, saved } = setUp();
    store.dispatch(pageFrom(0));
    request('Chat/GetSavedMessages').flush([aMessage(3), aMessage(2)]);
    store.dispatch([...pageFrom(0), ...pageFrom(2)]);
    const second = request('Chat/GetSavedMessages');
    second.flush([aMessage(2), aMessage(1)]);
    store.dispatch(pageFrom(3));
    expect([second.request.body, saved()]).toEqual([{ skip: 2, limit: 2 }, [3, 2, 1]]);
    http.verify();
  });

  it('drop a page that was asked for before a reset, and begin again at the first', () => {
    const { store, request, saved, state } = setUp();
    store.dispatch([...pageFrom(2), new ChatMessagesActions.ResetSavedMessages()]);
    request('Chat/GetSavedMessages').flush([aMessage(1)]);
    store.dispatch(new ChatMessagesActions.SetSearchSavedMessages());
    expect([saved(), state().searchSavedMessages]).toEqual([[], { skip: 0, limit: 20 }]);
  });

  it('stay at a reset until they have come anew, those that were saved meanwhile with them', () => {
    const { store, request, saved } = setUp();
    store.dispatch(pageFrom(0));
    request('Chat/GetSavedMessages').flush([aMessage(3), aMessage(2)]);
    store.dispatch(new ChatMessagesActions.ResetSavedMessages());
    const overtaken = request('Chat/GetSavedMessages');
    store.dispatch(new HubMessageSaved(aMessage(4)));
    overtaken.flush([aMessage(3), aMessage(1)]);
    expect([overtaken.request.body, saved()]).toEqual([{ skip: 0, limit: 22 }, [4, 3, 2]]);
    request('Chat/GetSavedMessages').flush([aMessage(4), aMessage(3), aMessage(1)]);
    expect(saved()).toEqual([4, 3, 1]);
  });

  it('are counted again only by force', () => {
    const { store, http, request, state } = setUp();
    store.dispatch(new ChatMessagesActions.GetSavedMessagesCount(false));
    http.verify();
    store.dispatch(new ChatMessagesActions.GetSavedMessagesCount(true));
    request('Chat/GetSavedMessagesCount').flush(null);
    expect(state().savedMessagesCount).toBe(0);
  });
});
