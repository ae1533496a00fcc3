import { MessageMenuOption } from '~/chat/data/message-menu-option';
import { MessageType } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';

export const menuTitles = {
  edit: 'CHAT.CHATS.EDIT_MESSAGE',
  info: 'CHAT.CHATS.INFO',
  copy: 'CHAT.CHATS.COPY_TEXT',
  removeReadConfirmation: 'CHAT.CHATS.REMOVE_READ_CONFIRMATION',
  removeLocationRequest: 'CHAT.CHATS.REMOVE_LOCATION_REQUEST',
  removeSharedLocation: 'CHAT.CHATS.REMOVE_SHARED_LOCATION',
  reply: 'CHAT.CHATS.REPLY_TO_MESSAGE',
  save: 'CHAT.CHATS.SAVE_MESSAGE',
  unsave: 'CHAT.CHATS.UNSAVE_MESSAGE',
  sms: 'CHAT.CHATS.SEND_SMS',
  email: 'CHAT.CHATS.SEND_EMAIL',
  delete: 'CHAT.CHATS.DELETE_MESSAGE',
} as const;

export type MenuEntry = keyof typeof menuTitles;

/** What the place in which a message stands allows. */
export interface MenuSettings {
  canEdit: boolean;
  canDelete: boolean;
  canSaveMessage: boolean;
  messageMenuOptions: readonly MessageMenuOption[];
  isChatPrivate: boolean;
  isTouchDevice: boolean;
}

/** The menu of a message, from top to bottom. */
export function menuEntries(message: ChatMessage, settings: MenuSettings): MenuEntry[] {
  if (message.isSendFailed) return ['copy'];
  const { canSaveMessage, messageMenuOptions, isChatPrivate, isTouchDevice } = settings;
  const canEdit = message.ownMessage && settings.canEdit;
  const canDelete = message.ownMessage && settings.canDelete;

  const entries: MenuEntry[] = canEdit ? ['edit', 'reply'] : ['reply'];
  if (canSaveMessage) entries.push(message.isSaved ? 'unsave' : 'save');
  if (canEdit && messageMenuOptions.includes(MessageMenuOption.SendToSms)) entries.push('sms');
  if (canEdit && messageMenuOptions.includes(MessageMenuOption.SendToEmail)) entries.push('email');
  if (canDelete) entries.push('delete');

  const removal = canDelete && removalOf(message);
  if (removal) entries.splice(1, 0, removal);
  if (isTouchDevice) entries.splice(1, 0, 'copy');
  if (!isChatPrivate) entries.splice(canEdit ? 1 : 0, 0, 'info');
  return entries;
}

function removalOf({ isReadConfirmation, isLocation, messageType }: ChatMessage): MenuEntry | null {
  if (isReadConfirmation) return 'removeReadConfirmation';
  if (!isLocation) return null;
  return messageType === MessageType.Checkin ? 'removeLocationRequest' : 'removeSharedLocation';
}
