import { type RowPreview, rowPreview } from './row-preview';
import { ConversationType, LastMessageType, MessageType } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';
import { Contact } from '~/core/models/contact';
import { Conversation } from '~/core/models/conversation';

const me = 1;
const mine = { lastMessageSender: null, lastMessageSenderId: me };
const anns = { lastMessageSender: new Contact({ firstName: 'Ann' }), lastMessageSenderId: 2 };
const type = ConversationType.Private;
const draft = (message: Partial<ChatMessage>) => ({ ...anns, draftMessage: message as ChatMessage });
const prefixKey = 'CHAT.CHATS.DRAFT';

it.each<[string, Partial<Conversation>, RowPreview]>([
  ['an own message', { ...mine, type }, { prefixKey: 'CHAT.CHATS.YOU', text: 'Hi' }],
  ['the other’s in a private conversation', { ...anns, type }, { text: 'Hi' }],
  ['a member’s', anns, { senderName: 'Ann', text: 'Hi' }],
  ['that of somebody who has gone', { lastMessageSenderId: 9 }, { prefixKey: 'CHAT.CHATS.DELETED_USER', text: 'Hi' }],
  ['markup', { lastText: '<img src=x><a href="x">a</a> &lt; b<br>c<span cla' }, { text: 'a < b c' }],
  ['a GIF', { ...anns, lastMessageType: LastMessageType.Giphy }, { senderName: 'Ann', label: 'CHAT.CHATS.GIPHY' }],
  [
    'a call',
    { ...mine, lastMessageType: LastMessageType.VideoCall, lastText: '75' },
    { icon: 'call_end', label: 'CHAT.VIDEOCALL.CALL_ENDED', seconds: 75 },
  ],
  [
    'an own call that nobody took',
    { ...mine, lastMessageType: LastMessageType.VideoNoAnswer },
    { icon: 'phone_missed', label: 'CHAT.VIDEOCALL.NO_ANSWER' },
  ],
  [
    'another’s',
    { ...anns, lastMessageType: LastMessageType.VideoNoAnswer },
    { icon: 'phone_missed', label: 'CHAT.VIDEOCALL.MISSED_CALL' },
  ],
  ['a draft', draft({ bodyText: '<b>' }), { prefixKey, text: '<b>' }],
  ['a draft with code', draft({ processedBody: 'a[QVCODE][]' }), { prefixKey, label: 'CHAT.CHATS.ATTACHMENT' }],
  [
    'a drafted request',
    draft({ messageType: MessageType.Checkin }),
    { prefixKey, label: 'CHAT.CHATS.LOCATION_REQUESTED' },
  ],
])('a row tells of %s', (_, fields, preview) => {
  const conversation = new Conversation({ type: ConversationType.Public, lastText: 'Hi', ...fields });
  expect(rowPreview(conversation, me)).toEqual(preview);
});
