import { ConversationsState } from './conversations.state';
import * as ChatConversationsActions from '../chat-conversations.actions';
import { LoadConversationMessages, LoadMessages } from '../chat-messages.actions';
import { aConversation, setUpChat } from '~/testing/chat';

const { CloseConversation, LoadAllChatConversations, OpenConversation, OpenDashboardConversation } =
  ChatConversationsActions;

function setUp() {
  const chat = setUpChat();
  const { store, http } = chat;
  /** Answers all that an opening asks for, but the list of conversations. */
  const answerLoads = () => {
    const open = () => http.match(({ url }) => !url.includes('GetChatConversations'));
    for (let requests = open(); requests.length; requests = open()) {
      requests.filter(({ cancelled }) => !cancelled).forEach(request => request.flush(null));
    }
  };
  return {
    ...chat,
    answerLoads,
    currentId: () => store.selectSnapshot(ConversationsState.currentId),
    isLoading: () => store.selectSnapshot(ConversationsState.isLoading),
  };
}

it('waits for a list that is under way', () => {
  const { store, answer, answerLoads, isLoading } = setUp();
  store.dispatch(new LoadAllChatConversations());
  const loadingAtTheEnd: boolean[] = [];
  store.dispatch(new OpenConversation(1)).subscribe(() => loadingAtTheEnd.push(isLoading()));
  answerLoads();
  expect(loadingAtTheEnd).toEqual([]);
  answer('Chat/GetChatConversations?onlyLocal=false', [aConversation(1)]);
  expect(loadingAtTheEnd).toEqual([false]);
});

it('gives a running opening up for the next one, and for a close', () => {
  const { start, holdConversations, answerLoads, currentId, isLoading } = setUp();
  holdConversations([aConversation(1), aConversation(2)]);
  const first = start(new OpenConversation(1));
  const second = start(new OpenConversation(2));
  expect([first(), second(), currentId(), isLoading()]).toEqual(['cancelled', 'running', 2, true]);
  start(new CloseConversation(false));
  expect([currentId(), isLoading()]).toEqual([null, false]);
  answerLoads();
  expect(currentId()).toBeNull();
});

it('opens without the number of its attachments', () => {
  const { start, holdConversations, answer, answerLoads } = setUp();
  holdConversations([aConversation(1)]);
  const outcome = start(new OpenConversation(1));
  answer('Chat/GetChatAttachmentCounts?conversationId=1', null, 500);
  answerLoads();
  expect(outcome()).toBe('succeeded');
});

it('fails with a load, and is free for the next', () => {
  const { start, answer, isLoading } = setUp();
  const outcome = start(new OpenConversation(1));
  answer('Chat/GetChatConversations?onlyLocal=false', null, 500);
  expect(outcome()).toBe('failed');
  expect(isLoading()).toBe(false);
});

it('follows a link to a message once while it is open, and again after closing', () => {
  const { store, holdConversations, answerLoads, dispatchedOf, currentId } = setUp();
  holdConversations([aConversation(1)]);
  const follow = () => {
    store.dispatch(new OpenConversation(1, 'abc'));
    answerLoads();
    return dispatchedOf(LoadConversationMessages).length;
  };
  expect([follow(), follow()]).toEqual([1, 1]);
  store.dispatch(new CloseConversation(false));
  expect(follow()).toBe(2);
  expect(currentId()).toBe(1);
});

it('opens the comments of a post with the last seven, once', () => {
  const { store, answerLoads, dispatchedOf, isLoading } = setUp();
  store.dispatch(new OpenDashboardConversation(9));
  answerLoads();
  store.dispatch(new OpenDashboardConversation(9));
  expect(dispatchedOf(LoadMessages)).toEqual([new LoadMessages(9, 7, false)]);
  expect(isLoading()).toBe(false);
});
