import { ChatLayoutSelectors } from './chat-layout.selectors';
import { ChatLayoutState } from './chat-layout.state';
import { OpenProfilePanel } from '../chat-contacts.actions';
import { OpenMembersPanel } from '../chat-conversations.actions';
import { UpdateNumberOfMaxVisibleMessages } from '../chat-layout.actions';
import { ChatSidenavContent } from '../chat.enums';
import { aConversation, aMessage, setUpChat } from '~/testing/chat';

it.each([
  ['the members to everybody', new OpenMembersPanel(), 9, ChatSidenavContent.Members, true],
  ['a profile to who may see it', new OpenProfilePanel(), 1, ChatSidenavContent.Profile, true],
  ['no profile to others', new OpenProfilePanel(), 9, null, false],
])('opens %s', (_, action, ownerId, content, isOpen) => {
  const { store, signInAs } = setUpChat();
  signInAs({}, { ownerId });
  store.dispatch(action);
  expect(store.selectSnapshot(ChatLayoutSelectors.sidenavContent)).toBe(content);
  expect(store.selectSnapshot(ChatLayoutSelectors.isSidenavOpen)).toBe(isOpen);
});

it.each([
  ['a new conversation', 1, 0, [], true],
  ['one whose first message is on its way', 1, 0, [aMessage(1, { id: undefined, indexNumber: undefined })], false],
  ['one whose messages are not loaded yet', 1, 4, [], false],
  ['no conversation', null, 0, [], false],
])('knows whether %s is empty', (_, openId, lastIndexNumber, messages, isEmpty) => {
  const { store, holdChat, holdConversations } = setUpChat();
  holdConversations([aConversation(1, { lastIndexNumber })], openId);
  holdChat({ messages: { all: [{ conversationId: 1, messages }], currentMessages: messages } });
  expect(store.selectSnapshot(ChatLayoutSelectors.showEmptyState)).toBe(isEmpty);
});

it('goes by the window’s height until the list has one', () => {
  const { store } = setUpChat();
  const height = vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(360);
  store.dispatch(new UpdateNumberOfMaxVisibleMessages(0));
  height.mockRestore();
  expect(store.selectSnapshot(ChatLayoutState.maxVisibleMessages)).toBe(16);
});
