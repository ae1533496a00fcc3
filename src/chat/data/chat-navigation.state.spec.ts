import { Navigate } from '@ngxs/router-plugin';
import { ChatNavigate, NavigateToChatRoot } from './chat.actions';
import { setUpChat } from '~/testing/chat';

it.each([
  ['in the member area', new NavigateToChatRoot(), false, ['zel', 'chat', 'chats']],
  ['in the external area', new NavigateToChatRoot(), true, ['external', 'chat', 'chats']],
  ['to a conversation', new ChatNavigate(['chats', 42]), false, ['zel', 'chat', 'chats', 42]],
])('leads %s', (_, action, isExternal, path) => {
  const { store, holdChat, dispatchedOf } = setUpChat();
  holdChat({ chatLayout: { isExternal }, conversations: { isLoading: true } });
  store.dispatch(action);
  expect(dispatchedOf(Navigate)).toEqual([new Navigate(path, undefined, { replaceUrl: false })]);
});
