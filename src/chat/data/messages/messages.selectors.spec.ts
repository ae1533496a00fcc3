import { MessageLength } from './message-length';
import { MessagesSelectors } from './messages.selectors';
import { PlatformKind } from '~/core/enums/layout';
import { aContact, aMessage } from '~/testing/chat';
import { anEcho, messages, setUpHistory } from '~/testing/chat-history';
import { runOn } from '~/testing/platform';

const length = (fields: Partial<MessageLength>) => new MessageLength({ conversationId: 1, ...fields });

function writing(messagesLength: MessageLength[], draft = anEcho('draft')) {
  const chat = setUpHistory();
  chat.holdChat({ conversations: { currentId: 1 }, messages: { notSent: [draft], messagesLength } });
  return { ...chat, read: chat.store.selectSnapshot.bind(chat.store) };
}

describe('MessagesSelectors', () => {
  it('show the window itself, and nothing of another conversation', () => {
    const { store, openWith, holdMessages, holdChat, state } = setUpHistory();
    const last = () => store.selectSnapshot(MessagesSelectors.lastVisibleIndexNumberOfConversation);
    openWith(messages(4, 5));
    holdMessages([...messages(4, 5), anEcho('echo')]);
    expect(store.selectSnapshot(MessagesSelectors.currentConversationMessages)).toBe(state().currentMessages);
    expect(last()).toBe(5);

    holdChat({ conversations: { currentId: 2 } });
    expect([store.selectSnapshot(MessagesSelectors.currentConversationMessages), last()]).toEqual([[], 1]);
  });

  it.each([
    ['2,000 characters', [length({ length: 2000 })], false],
    ['2,001 characters', [length({ length: 2001 })], true],
    ['blanks', [length({ length: 3, onlySpaces: true })], true],
    ['a text in another conversation', [length({ conversationId: 2, length: 5 })], true],
    ['a text, beside an overlong edit', [length({ messageId: 7, length: 2001 }), length({ length: 5 })], false],
  ])('judge sending with %s', (_, lengths, isDisabled) => {
    expect(writing(lengths).read(MessagesSelectors.sendDisabled)).toBe(isDisabled);
  });

  it.each([
    [PlatformKind.web, true],
    [PlatformKind.android, false],
  ])('judge sending without the hub on %s', (platform, isDisabled) => {
    runOn(platform);
    const { loseHub, read } = writing([length({ length: 5 })]);
    loseHub();
    expect(read(MessagesSelectors.sendDisabled)).toBe(isDisabled);
  });

  it('keep the lengths of the new message and of an edited one apart', () => {
    const { read } = writing([length({ messageId: 7, length: 2001 }), length({ length: 5 })]);
    expect([read(MessagesSelectors.currentMessageLength), read(MessagesSelectors.isExceedCharactersLimit)]).toEqual([
      5,
      false,
    ]);
    expect([7, 8].map(id => read(MessagesSelectors.isExceedCharactersLimitOfMessage(id)))).toEqual([true, false]);
  });

  it('tell what is attached to the draft', () => {
    const codes = [{ uid: 'a', language: 'html', title: 'A', content: '12345' }];
    const { read, holdChat } = writing([], anEcho('draft', { codes }));
    expect(read(MessagesSelectors.notSentMessageAttachments)).toEqual({ files: [], codes });
    expect(read(MessagesSelectors.codeUsedCharacters)).toBe(5);
    holdChat({ messages: { notSent: [anEcho('draft')] } });
    expect(read(MessagesSelectors.notSentMessageAttachments)).toBeNull();
  });

  it('list by name the known people who have confirmed, or have not', () => {
    const { read, holdContacts, hold } = writing([]);
    holdContacts([aContact(2, { firstName: 'Zoe' }), aContact(3, { firstName: 'ada' }), aContact(4)]);
    hold({ hubState: { onlinePeople: new Map([[2, 0]]) } });
    const list = read(MessagesSelectors.readConfirmations);
    expect(list([], [2, 3, 4, 9], [2, 3, 9], true)).toMatchObject([
      { fullName: 'ada', isOnline: false, photo: null },
      { fullName: 'Zoe', isOnline: true, isRead: true },
    ]);
    expect(list([], [2, 3, 4, 9], [2, 3], false)).toMatchObject([{ personId: 4, isRead: false }]);
    expect(list(null, [2], [2], true)).toEqual([]);
  });

  it('give saved messages their senders', () => {
    const { read, holdChat } = writing([]);
    holdChat({ messages: { savedMessages: [aMessage(1, { senderId: 1 }), aMessage(2, { senderId: 9 })] } });
    expect(read(MessagesSelectors.savedMessages)).toMatchObject([
      { sender: { id: 1 }, ownMessage: true },
      { sender: undefined, ownMessage: false },
    ]);
  });
});
