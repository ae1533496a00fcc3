import * as rows from './conversation-rows';
import * as sending from './send-check';

/** Gives other files access to the functions for conversations. */
export class ChatHelper {
  static readonly processChats = rows.processChats;
  static readonly filterChats = rows.filterChats;
  static readonly createClustersFromChats = rows.createClustersFromChats;
  static readonly processChat = rows.processChat;
  static readonly getTitle = rows.getTitle;
  static readonly getPrivateContact = rows.getPrivateContact;
  static readonly getTeamName = rows.getTeamName;
  static readonly isSystem = rows.isSystem;
  static readonly isOnline = rows.isOnline;

  static readonly allowedEmptyTypes = sending.allowedEmptyTypes;
  static readonly canSend = sending.canSend;
  static readonly canSendMessage = sending.canSendMessage;
  static readonly isExceedCharactersLimit = sending.isExceedCharactersLimit;

  static findLastIndexOf<T>(items: readonly T[], predicate: (item: T) => unknown) {
    return items.findLastIndex(predicate);
  }
}
