import { ConversationChange } from '../chat-conversations.actions';
import { ClearSearch, NextSearch, PrevSearch, SetSearch } from '../messages-search.actions';
import { MessagesSelectors } from '../messages/messages.selectors';
import type { MessagesSearchStateModel } from './messages-search.state';
import { HubUpdateMessage } from '~/hub/hub.actions';
import { aMessage } from '~/testing/chat';
import { anEcho, breakOff, messages, setUpHistory } from '~/testing/chat-history';

const found = (messageIndex: number, count: number) => ({ messageIndex, count, uuid: aMessage(messageIndex).uuid });
const idle = { current: null, result: [], search: null };

function setUp() {
  const chat = setUpHistory({ lastIndexNumber: 40 });
  chat.openWith([aMessage(39, { body: 'goal' }), aMessage(40, { body: 'goal goal goal' })]);
  const search = (): MessagesSearchStateModel => chat.store.snapshot().chatState.messagesSearch;
  const find = (...answer: object[]) => {
    const outcome = chat.start(new SetSearch('goal'));
    chat.asked('Search?search=goal&chatId=1').flush(answer);
    return outcome;
  };
  const hits = () => search().result.map(({ messageIndex, count }) => `${messageIndex}.${count}`);
  const colours = () =>
    chat.store
      .selectSnapshot(MessagesSelectors.currentConversationMessages)
      .flatMap(({ bodyColored }) => bodyColored?.match(/green|yellow/g) ?? []);
  return { ...chat, search, find, hits, colours };
}

describe('MessagesSearchState', () => {
  it('lists every occurrence, the newest first, and moves the green mark through them', () => {
    const { find, hits, colours, start, pageRequests } = setUp();
    find(found(39, 1), found(40, 3));
    expect(hits()).toEqual(['40.3', '40.2', '40.1', '39.1']);
    expect(colours()).toEqual(['yellow', 'yellow', 'yellow', 'green']);

    for (let step = 0; step < 5; step++) start(new NextSearch());
    expect(colours()).toEqual(['green', 'yellow', 'yellow', 'yellow']);
    start(new PrevSearch());
    expect(colours()).toEqual(['yellow', 'green', 'yellow', 'yellow']);
    start(new ClearSearch());
    expect([colours(), pageRequests()]).toEqual([[], []]);
  });

  it('colours a message as it is now, after it was saved or edited', () => {
    const { store, find, colours, start } = setUp();
    find(found(39, 1), found(40, 3));
    expect(colours()).toHaveLength(4);
    start(new HubUpdateMessage(aMessage(39, { body: 'goal', isSaved: true })));
    const [saved] = store.selectSnapshot(MessagesSelectors.currentConversationMessages);
    expect([saved.isSaved, colours().length]).toEqual([true, 4]);
    start(new HubUpdateMessage(aMessage(39, { body: 'miss' })));
    expect(colours()).toHaveLength(3);
  });

  it('keeps the text of a search without hits', () => {
    const { find, search } = setUp();
    find();
    expect(search()).toEqual({ ...idle, search: 'goal' });
  });

  it('moves to an old hit only when its history is there', () => {
    const { find, start, asked, search, shown } = setUp();
    find(found(12, 1), found(39, 1));
    const outcome = start(new NextSearch());
    breakOff(asked('GetLastMessages'));
    expect([outcome(), search().current]).toEqual(['failed', 0]);

    start(new NextSearch());
    const page = asked('GetLastMessages');
    expect(page.request.url).toContain(`muid=${aMessage(12).uuid}`);
    page.flush(messages(11, 13));
    expect([search().current, shown()]).toEqual([1, [11, 12, 13]]);
  });

  it('has no result when the history of its first hit fails', () => {
    const { find, asked, search } = setUp();
    const outcome = find(found(12, 1));
    breakOff(asked('GetLastMessages'));
    expect([outcome(), search()]).toEqual(['failed', idle]);
  });

  it.each([
    ['was cleared', new ClearSearch()],
    ['has another text', new SetSearch('goals')],
    ['has left its conversation', new ConversationChange()],
  ])('drops the reply to a search that %s', (_, action) => {
    const { start, asked, search, pageRequests } = setUp();
    start(new SetSearch('goal'));
    const slow = asked('Search');
    start(action);
    slow.flush([found(12, 1)]);
    expect([search(), pageRequests()]).toEqual([idle, []]);
  });

  it.each([
    ['the search is cleared', new ClearSearch(), null],
    ['another text is searched for', new SetSearch('goals'), 1],
    ['the person turns back', new PrevSearch(), 0],
  ])('leaves the window alone when %s while an old hit is on its way', (_, action, current) => {
    const { find, start, asked, search, shown } = setUp();
    find(found(12, 1), found(39, 1), found(40, 1));
    start(new NextSearch());
    start(new NextSearch());
    const slow = asked('GetLastMessages');
    start(action);
    slow.flush(messages(11, 13));
    expect([shown(), search().current]).toEqual([[39, 40], current]);
  });

  it('does not move through the former hits while a new search is under way, but after it has failed', () => {
    const { find, start, asked, search } = setUp();
    find(found(40, 3));
    start(new SetSearch('goals'));
    start(new NextSearch());
    expect(search().current).toBe(0);
    breakOff(asked('Search'));
    start(new NextSearch());
    expect(search().current).toBe(1);
  });

  it('ends with a change of conversation', () => {
    const { find, start, search } = setUp();
    find(found(40, 3));
    start(new ConversationChange());
    expect(search()).toEqual(idle);
  });

  it('skips the occurrences that an edit has removed, and minds only its own conversation', () => {
    const { find, start, search } = setUp();
    find(found(40, 3), found(39, 1));
    start(new HubUpdateMessage(aMessage(39, { conversationId: 2 })));
    start(new HubUpdateMessage(aMessage(40, { body: 'goal' })));
    const places = [new NextSearch(), new PrevSearch(), new NextSearch()].map(move => {
      start(move);
      return search().current;
    });
    expect(places).toEqual([2, 2, 3]);
  });

  it('searches what is shown while the hub is away', () => {
    const { loseHub, holdChat, state, start, hits, requestsTo } = setUp();
    holdChat({ messages: { currentMessages: [...state().currentMessages, anEcho('echo', { body: 'goal' })] } });
    loseHub();
    start(new SetSearch('GOAL'));
    expect([hits(), requestsTo('Chat/Search')]).toEqual([['40.3', '40.2', '40.1', '39.1'], []]);
  });
});
