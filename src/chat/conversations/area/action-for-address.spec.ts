import { type ShownChat, actionForAddress } from './action-for-address';
import { HighlightMentionMessage, OpenConversation } from '~/chat/data/chat-conversations.actions';
import { ChatLayoutView } from '~/chat/data/chat.enums';

const shown: ShownChat = {
  currentId: 1,
  messageUid: 'marked',
  currentMessages: [{ uuid: 'marked' }, { uuid: 'held' }],
  layoutView: ChatLayoutView.Conversation,
};

it.each<[string, number, string | undefined, Partial<ShownChat>, object | undefined]>([
  ['another conversation', 2, undefined, {}, new OpenConversation(2)],
  ['the open one', 1, undefined, {}, undefined],
  ['it, from its attachments', 1, undefined, { layoutView: ChatLayoutView.Attachments }, new OpenConversation(1)],
  ['a message that is held', 1, 'held', {}, new HighlightMentionMessage('held')],
  ['an older message', 1, 'old', {}, new OpenConversation(1, 'old')],
  ['the marked message', 1, 'marked', {}, undefined],
  ['it, after its conversation was closed', 1, 'marked', { currentId: null }, new OpenConversation(1, 'marked')],
])('an address names %s', (_, id, uuid, changes, action) => {
  expect(actionForAddress(id, uuid, { ...shown, ...changes })).toStrictEqual(action);
});
