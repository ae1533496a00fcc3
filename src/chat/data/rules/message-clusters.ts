import { copyMessage } from './copy-message';
import type { ChatMessage } from '~/core/models/chat-message';

/** In seconds. */
const longestPauseInCluster = 600;

/** Marks where days, one person's runs of messages and the unread ones begin; copies only where a mark changes. */
export function createClustersFromMessages(sorted: readonly ChatMessage[], processFirstUnread = true) {
  let unreadFound = false;
  let startsDay = true;
  let startsRun = true;

  return sorted.map((message, position) => {
    const next: ChatMessage | undefined = sorted[position + 1];
    const isFirstMessageOfDay = startsDay;
    const isFirstOfUser = startsRun;
    startsDay = next?.messageDay !== message.messageDay;
    startsRun = !next || isFirstMessageOfUser(next, startsDay ? null : message.senderId, message);
    // What comes before a refused message shows that it was sent itself.
    const isLastMessageOfUser = startsRun || standsAlone(next) || !!next.isSendFailed;
    const isFirstUnread = processFirstUnread && isFirstUnreadMessage(message, unreadFound);
    unreadFound ||= isFirstUnread;

    const isMarkedSo =
      message.isFirstMessageOfDay === isFirstMessageOfDay &&
      message.isFirstMessageOfUser === isFirstOfUser &&
      message.isLastMessageOfUser === isLastMessageOfUser &&
      (!processFirstUnread || !!message.isFirstUnreadMessage === isFirstUnread);
    if (isMarkedSo) return message;
    return copyMessage(message, {
      isFirstMessageOfDay,
      isFirstMessageOfUser: isFirstOfUser,
      isLastMessageOfUser,
      isFirstUnreadMessage: processFirstUnread ? isFirstUnread : !!message.isFirstUnreadMessage,
    });
  });
}

export function isFirstMessageOfUser(message: ChatMessage, previousSenderId: number | null, previous?: ChatMessage) {
  if (message.senderId !== previousSenderId) return true;
  return !!previous && (message.createTime - previous.createTime > longestPauseInCluster || standsAlone(previous));
}

export function isFirstUnreadMessage(message: ChatMessage, unreadFound: boolean) {
  return !unreadFound && !!message.isUnread;
}

function standsAlone(message: ChatMessage) {
  return !!(message.isSystem || message.isSystemVideo);
}
