import { HubAddMessage } from '~/hub/hub.actions';
import { aFile, breakOff, setUpOpenChat, storedCopy } from '~/testing/open-chat';
import { AttachFileToNotSentMessage } from './chat-messages.actions';

const asks = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

it('has a page load ask as long as a message or one of its files is on its way', () => {
  const { store, send, request } = setUpOpenChat();
  store.dispatch(new AttachFileToNotSentMessage(1, aFile('a')));
  expect(asks()).toBe(false);
  send();
  const post = request('Message/Send');
  expect(asks()).toBe(true);
  post.flush(null);
  store.dispatch(new HubAddMessage(storedCopy(post, 2)));
  expect(asks()).toBe(true);
  request('Chat/Upload').flush(null);
  expect(asks()).toBe(false);
});

it('asks also for the sake of a message that was refused', () => {
  const { send, request } = setUpOpenChat();
  send('Lost');
  breakOff(request('Message/Send'));
  expect(asks()).toBe(true);
});
