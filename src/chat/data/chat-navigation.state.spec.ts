import { Navigate } from '@ngxs/router-plugin';
import { ChatNavigate, NavigateToChatRoot } from './chat.actions';
import { setUpChat } from '~/testing/chat';

it.each([
  ['in the member area', new NavigateToChatRoot(), false, false, ['zel', 'chat', 'chats']],
  ['in the external area', new NavigateToChatRoot(), true, false, ['external', 'chat', 'chats']],
  ['to a conversation', new ChatNavigate(['chats', 42]), false, false, ['zel', 'chat', 'chats', 42]],
  ['nowhere while a conversation is being opened', new ChatNavigate(['chats', 42]), false, true, null],
])('leads %s', (_, action, isExternal, isLoading, path) => {
  const { store, holdChat, dispatchedOf } = setUpChat();
  holdChat({ chatLayout: { isExternal }, conversations: { isLoading } });
  store.dispatch(action);
  expect(dispatchedOf(Navigate)).toEqual(path ? [new Navigate(path)] : []);
});
