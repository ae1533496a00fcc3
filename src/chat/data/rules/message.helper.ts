import * as attachments from './message-attachments';
import * as markup from './message-body-markup';
import * as clusters from './message-clusters';
import * as completion from './message-completion';
import * as counts from './message-counts';
import { calculateMaxVisibleMessages } from './visible-messages';
import * as kinds from './message-kinds';
import * as lists from './message-lists';
import * as merge from './message-merge';
import * as outgoing from './outgoing-message';
import * as quotes from './quote-labels';

/** Gives other files access to the functions for messages. None of these functions modifies its arguments. */
export class MessageHelper {
  static readonly processChatMessages = merge.processChatMessages;
  static readonly removeDuplicatesAndConcat = merge.removeDuplicatesAndConcat;
  static readonly processNotSentMessages = merge.processNotSentMessages;

  static readonly createClustersFromMessages = clusters.createClustersFromMessages;
  static readonly isFirstMessageOfUser = clusters.isFirstMessageOfUser;
  static readonly isFirstUnreadMessage = clusters.isFirstUnreadMessage;

  static readonly processAdditionalFlagsAndAttachments = completion.processAdditionalFlagsAndAttachments;
  static readonly processMessagesWithRequiredActions = completion.processMessagesWithRequiredActions;
  static readonly getChatMessage = completion.getChatMessage;
  static readonly getSenderTeamIds = completion.getSenderTeamIds;
  static readonly getMessagePersonIds = completion.getMessagePersonIds;

  static readonly getAttachments = attachments.getAttachments;
  static readonly extractAttachedFilesFromAttachments = attachments.extractAttachedFilesFromAttachments;

  static readonly sortMessages = lists.sortMessages;
  static readonly getMessages = lists.getMessages;
  static readonly getMessage = lists.getMessage;
  static readonly getMessageIds = lists.getMessageIds;
  static readonly getFirstUnreadMessage = lists.getFirstUnreadMessage;
  static readonly getLastMessageIndexNumber = lists.getLastMessageIndexNumber;
  static readonly getNewNotExistingMessages = lists.getNewNotExistingMessages;
  static readonly appendMessages = lists.appendMessages;
  static readonly sortAndCheckOnFirstMessageOfConversation = lists.sortAndCheckOnFirstMessageOfConversation;
  static readonly addOrUpdateMessage = lists.addOrUpdateMessage;
  static readonly addMessageReactions = lists.addMessageReactions;
  static readonly removeMessageReaction = lists.removeMessageReaction;
  static readonly addReadStatusMessage = lists.addReadStatusMessage;

  static readonly isDeleted = kinds.isDeleted;
  static readonly isMessageRequireAction = kinds.isMessageRequireAction;

  static readonly calculateMaxVisibleMessages = calculateMaxVisibleMessages;
  static readonly getDefaultSavedMessagesSearchModel = counts.getDefaultSavedMessagesSearchModel;
  static readonly getCodeCharactersCount = counts.getCodeCharactersCount;
  static readonly getBodyCharactersCount = counts.getBodyCharactersCount;
  static readonly detectOnlySpaces = counts.detectOnlySpaces;

  static readonly getQuotedAttachments = quotes.getQuotedAttachments;
  static readonly getConfirmationQuotedAttachment = quotes.getConfirmationQuotedAttachment;
  static readonly getLocationQuotedAttachment = quotes.getLocationQuotedAttachment;

  static readonly prepareMessageBody = markup.prepareMessageBody;
  static readonly createProcessedBody = markup.createProcessedBody;
  static readonly detectGiphy = markup.detectGiphy;
  static readonly createPositionFields = markup.createPositionFields;
  static readonly escapeSpecificSymbols = markup.escapeSpecificSymbols;

  static readonly createEmptyMessage = outgoing.createEmptyMessage;
  static readonly prepareMessageForSend = outgoing.prepareMessageForSend;
}
