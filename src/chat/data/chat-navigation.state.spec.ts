import { Navigate } from '@ngxs/router-plugin';
import { ChatNavigationState } from './chat-navigation.state';
import { ChatNavigate, NavigateToChatRoot } from './chat.actions';
import { ConversationsSelectors } from './conversations/conversations.selectors';
import { ChatLayoutSelectors } from './layout/chat-layout.selectors';
import { setUpStore } from '~/testing/store';

it.each([
  ['in the member area', new NavigateToChatRoot(), false, false, ['zel', 'chat', 'chats']],
  ['in the external area', new NavigateToChatRoot(), true, false, ['external', 'chat', 'chats']],
  ['to a conversation', new ChatNavigate(['chats', 42]), false, false, ['zel', 'chat', 'chats', 42]],
  ['nowhere while conversations load', new ChatNavigate(['chats', 42]), false, true, null],
])('leads %s', (_, action, isExternal, isLoading, path) => {
  const { store, dispatched } = setUpStore([ChatNavigationState]);
  const values = new Map<unknown, boolean>([
    [ChatLayoutSelectors.isExternal, isExternal],
    [ConversationsSelectors.isLoading, isLoading],
  ]);
  vi.spyOn(store, 'selectSnapshot').mockImplementation(selector => values.get(selector));
  store.dispatch(action);
  expect(dispatched.filter(action => action instanceof Navigate)).toEqual(path ? [new Navigate(path)] : []);
});
