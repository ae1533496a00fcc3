import { type MenuSettings, getMessageMenuEntries } from './menu-entries';
import { MessageMenuOption } from '~/chat/data/message-menu-option';
import { MessageType } from '~/core/enums/chat';
import { ChatMessage } from '~/core/models/chat-message';

const privateChat: MenuSettings = {
  canEdit: true,
  canDelete: true,
  canSaveMessage: true,
  messageMenuOptions: [],
  isChatPrivate: true,
  isTouchDevice: false,
};
const group = { isChatPrivate: false };
const copies = { messageMenuOptions: [MessageMenuOption.SendToEmail, MessageMenuOption.SendToSms] };
const createOwnMessage = (messageType = MessageType.Conversation) => ({ ownMessage: true, messageType });

it.each<[string, Partial<ChatMessage>, Partial<MenuSettings>, string]>([
  ['a received message in a group', {}, { ...group, ...copies }, 'info reply save'],
  ['a received message on a touch device', {}, { ...group, isTouchDevice: true }, 'info reply copy save'],
  [
    'a saved location request in a private chat',
    { isSaved: true, messageType: MessageType.Checkin },
    {},
    'reply unsave',
  ],
  [
    'the user’s own message that could not be sent',
    { ...createOwnMessage(), isSendFailed: true },
    { ...group, ...copies },
    'copy',
  ],
  [
    'the user’s own message that may not be edited',
    createOwnMessage(),
    { ...group, ...copies, canEdit: false },
    'info reply save delete',
  ],
  [
    'the user’s own location request',
    createOwnMessage(MessageType.Checkin),
    {},
    'edit removeLocationRequest reply save delete',
  ],
  [
    'the user’s own location request that may not be deleted',
    createOwnMessage(MessageType.Checkin),
    { canDelete: false },
    'edit reply save',
  ],
  [
    'the user’s own shared location that may only be deleted',
    createOwnMessage(MessageType.ShareLocation),
    { canEdit: false, canSaveMessage: false },
    'reply removeSharedLocation delete',
  ],
  [
    'the user’s own confirmation request on a touch device',
    createOwnMessage(MessageType.Acknowledge),
    { ...group, ...copies, isTouchDevice: true },
    'edit info copy removeReadConfirmation reply save sms email delete',
  ],
])(
  'the menu of a message lists only actions that its type and the user’s rights allow (%s)',
  (_case, message, settings, expected) => {
    expect(getMessageMenuEntries(new ChatMessage(message), { ...privateChat, ...settings }).join(' ')).toBe(expected);
  },
);
