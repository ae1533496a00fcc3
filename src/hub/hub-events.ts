import { build } from './build';
import * as HubActions from './hub.actions';
import { ChatHubMethods as Chat, FeatureHubMethods as Feature, SystemHubMethods as System } from './hub-methods';
import { LoadUnreadMessagesCount } from '~/chat/data/chat.actions';
import { AttachedFile } from '~/core/models/attached-file';
import { Attachment } from '~/core/models/attachment';
import { CalendarEvent } from '~/core/models/calendar-event';
import { CalendarEventItem } from '~/core/models/calendar-event-item';
import { ChatMessage } from '~/core/models/chat-message';
import { Contact } from '~/core/models/contact';
import { Conversation } from '~/core/models/conversation';
import { DashboardPost } from '~/core/models/dashboard-post';
import { ExternalLinkModel } from '~/core/models/external-link-model';
import { Group } from '~/core/models/group';
import { ImportedCalendar } from '~/core/models/imported-calendar';
import { MessageReaction } from '~/core/models/message-reaction';
import { NamedEntity } from '~/core/models/named-entity';
import { Notification } from '~/core/models/notification';
import { NotificationSetting } from '~/core/models/notification-setting';
import { NotificationSilentData } from '~/core/models/notification-silent-data';
import { Program } from '~/core/models/program';
import { ProgramFeatures } from '~/core/models/program-features';
import { VideoCallInvitation } from '~/core/models/video-call-invitation';

/** What a server call carries, in whatever form the server gave it. */
type Args = any;
type Check = (args: Args) => boolean;
type Fields = (args: Args) => unknown[];
type Model = new (record: any) => unknown;

type Row = [method: string, check: Check, action: new (...fields: any[]) => object, fields: Fields];

export interface HubEvent {
  method: string;
  /** A call in an unexpected form becomes nothing. */
  toAction(args: unknown): object | null;
}

const always: Check = () => true;
const present: Check = Boolean;
const filled: Check = args => Array.isArray(args) && args.length > 0;
const exactly =
  (count: number): Check =>
  args =>
    Array.isArray(args) && args.length === count;

/*
 * From the call's arguments to the action's fields. Where the arguments are a list,
 * it holds either items of one kind or values whose place tells what they are.
 */
const none: Fields = () => [];
const asSent: Fields = args => [args];
const inOrder: Fields = args => args;
const one =
  (model: Model): Fields =>
  args => [new model(args)];
const built =
  (model: Model): Fields =>
  args => [build(args, record => new model(record))];
const each =
  (model: Model): Fields =>
  args => [args.map((item: Args) => new model(item))];
const firstBuilt =
  (model: Model): Fields =>
  ([first, ...rest]) => [build(first, record => new model(record)), ...rest];
const record =
  (...names: string[]): Fields =>
  args => [Object.fromEntries(names.map((name, place) => [name, args[place]]))];
const fieldsNamed =
  (...names: string[]): Fields =>
  args =>
    names.map(name => args[name]);

/** When a call counts, which action it becomes, and what the action carries. */
// prettier-ignore
const rows: Row[] = [
  [System.setUsersOnline,                             always,     HubActions.HubSetUsersOnline,                                asSent],
  [System.setNetworkStatus,                           exactly(3), HubActions.HubSetNetworkStatus,                              record('personId', 'status', 'availabilityStatus')],
  [System.updateAvailabilityStatus,                   present,    HubActions.HubUpdateUserAvailabilityStatus,                  asSent],
  [System.updateAvailabilityStatusByCall,             present,    HubActions.HubUpdateUserAvailabilityStatusByCall,            asSent],
  [System.logout,                                     always,     HubActions.HubLogout,                                        none],
  [System.navigateFromPushNotification,               exactly(1), HubActions.HubNavigateFromPushNotifications,                 inOrder],
  [System.joinProgramApproved,                        present,    HubActions.HubJoinProgramApproved,                           asSent],
  [System.joinProgramDenied,                          always,     HubActions.HubJoinProgramDenied,                             none],
  [System.updateChatUnreadCount,                      always,     LoadUnreadMessagesCount,                                     none],
  [System.personJoinProgramStarted,                   present,    HubActions.HubPersonJoinProgramStarted,                      asSent],
  [System.personJoinProgramFinished,                  present,    HubActions.HubPersonJoinProgramFinished,                     asSent],
  [System.massUploadPersonStarted,                    present,    HubActions.HubMassUploadPersonStarted,                       asSent],
  [System.massUploadPersonFinished,                   present,    HubActions.HubMassUploadPersonFinished,                      asSent],
  [System.personSendRequestToJoin,                    present,    HubActions.HubPersonSendRequestToJoin,                       asSent],
  [System.personDeleteRequestToJoin,                  present,    HubActions.HubPersonDeleteRequestToJoin,                     asSent],
  [System.sentInvitesToPersons,                       present,    HubActions.HubSentInvitesToPersons,                          asSent],
  [Chat.addMessage,                                   present,    HubActions.HubAddMessage,                                    built(ChatMessage)],
  [Chat.addOrUpdateContacts,                          filled,     HubActions.HubAddOrUpdateContacts,                           built(Contact)],
  [Chat.addOrUpdateProgram,                           present,    HubActions.HubAddOrUpdateProgram,                            built(Program)],
  [Chat.addReadStatus,                                present,    HubActions.HubAddReadStatus,                                 asSent],
  [Chat.addTyping,                                    exactly(2), HubActions.HubAddTyping,                                     record('personId', 'conversationId')],
  [Chat.deleteAttachments,                            exactly(3), HubActions.HubDeleteAttachment,                              inOrder],
  [Chat.deleteConversation,                           present,    HubActions.HubDeleteConversation,                            asSent],
  [Chat.readChat,                                     exactly(2), HubActions.HubReadChat,                                      record('conversationId', 'unreadCount')],
  [Chat.readMessage,                                  exactly(2), HubActions.HubReadMessage,                                   record('messageId', 'conversationId')],
  [Chat.messagesRead,                                 present,    HubActions.HubReadMessages,                                  inOrder],
  [Chat.addChatGroups,                                present,    HubActions.HubAddChatGroups,                                 asSent],
  [Chat.updateChatGroups,                             present,    HubActions.HubUpdateChatGroups,                              asSent],
  [Chat.removeChatGroups,                             present,    HubActions.HubRemoveChatGroups,                              asSent],
  [Chat.updateAttachmentStatus,                       exactly(2), HubActions.HubUpdateAttachmentStatus,                        firstBuilt(Attachment)],
  [Chat.processedExternalLinks,                       exactly(2), HubActions.HubProcessedExternalLinks,                        inOrder],
  [Chat.updateConversation,                           present,    HubActions.HubUpdateConversation,                            built(Conversation)],
  [Chat.updateFiles,                                  filled,     HubActions.HubUpdateFiles,                                   built(AttachedFile)],
  [Chat.updateMessage,                                present,    HubActions.HubUpdateMessage,                                 built(ChatMessage)],
  [Chat.messageSaved,                                 present,    HubActions.HubMessageSaved,                                  asSent],
  [Chat.messagesUnsaved,                              present,    HubActions.HubMessagesUnsaved,                               asSent],
  [Chat.messageUnsaved,                               present,    HubActions.HubMessageUnsaved,                                inOrder],
  [Chat.uploadedAttachment,                           exactly(3), HubActions.HubUploadedAttachment,                            firstBuilt(Attachment)],
  [Chat.invitedToVideoCall,                           present,    HubActions.HubInvitedToVideoCall,                            built(VideoCallInvitation)],
  [Chat.leftVideoConference,                          filled,     HubActions.HubUserLeftVideoConference,                       inOrder],
  [Chat.joinedToVideoCall,                            filled,     HubActions.HubCurrentUserJoinedToVideoCall,                  inOrder],
  [Chat.declinedVideoCall,                            filled,     HubActions.HubCurrentUserDeclinedVideoCall,                  inOrder],
  [Chat.addMessageReaction,                           present,    HubActions.HubAddMessageReaction,                            built(MessageReaction)],
  [Chat.deleteMessageReaction,                        present,    HubActions.HubDeleteMessageReaction,                         asSent],
  [Feature.addNotification,                           present,    HubActions.HubAddNotifications,                              one(Notification)],
  [Feature.deleteNotificationsByIds,                  present,    HubActions.HubDeleteNotificationByIds,                       asSent],
  [Feature.lazyLoadNotifications,                     present,    HubActions.HubLazyLoadNotifications,                         asSent],
  [Feature.deleteAllNotifications,                    always,     HubActions.HubDeleteAllNotifications,                        none],
  [Feature.deleteNotificationsByProgramId,            always,     HubActions.HubDeleteNotificationsByProgramId,                asSent],
  [Feature.updateNotificationSettings,                filled,     HubActions.HubUpdateNotificationSettings,                    built(NotificationSetting)],
  [Feature.updateNotificationSilentData,              present,    HubActions.HubUpdateNotificationSilentData,                  one(NotificationSilentData)],
  [Feature.quizExpired,                               present,    HubActions.HubQuizExpired,                                   asSent],
  [Feature.importCalendars,                           exactly(2), HubActions.HubCalendarsBroadcastImport,                      firstBuilt(ImportedCalendar)],
  [Feature.importCalendarsFailed,                     exactly(3), HubActions.HubCalendarsBroadcastImportFailed,                inOrder],
  [Feature.createCalendarEvent,                       present,    HubActions.HubCreateCalendarEventSync,                       one(CalendarEvent)],
  [Feature.updateCalendarEvent,                       present,    HubActions.HubUpdateCalendarEventSync,                       one(CalendarEvent)],
  [Feature.updateOccurrenceCalendarEvent,             present,    HubActions.HubUpdateOccurrenceCalendarEventSync,             one(CalendarEvent)],
  [Feature.updateOccurrencesFromCurrentCalendarEvent, present,    HubActions.HubUpdateOccurrencesFromCurrentCalendarEventSync, built(CalendarEvent)],
  [Feature.deleteCalendarEvent,                       present,    HubActions.HubDeleteCalendarEventSync,                       asSent],
  [Feature.deleteOccurrenceCalendarEvent,             present,    HubActions.HubDeleteOccurrenceCalendarEventSync,             one(CalendarEvent)],
  [Feature.deleteOccurrencesFromCurrentCalendarEvent, present,    HubActions.HubDeleteOccurrencesFromCurrentCalendarEventSync, one(CalendarEvent)],
  [Feature.createItineraryEventsCalendar,             present,    HubActions.HubCreateCalendarEventSync,                       one(CalendarEvent)],
  [Feature.createKeyEvent,                            present,    HubActions.HubCreateKeyEventSync,                            one(CalendarEvent)],
  [Feature.updateKeyEvent,                            present,    HubActions.HubUpdateKeyEventSync,                            one(CalendarEvent)],
  [Feature.updateExternalLinks,                       exactly(2), HubActions.HubUpdateExternalLinks,                           inOrder],
  [Feature.updatePostComment,                         exactly(2), HubActions.HubUpdatePostComment,                             inOrder],
  [Feature.updateOccurrenceKeyEvent,                  present,    HubActions.HubUpdateOccurrenceKeyEventSync,                  one(CalendarEvent)],
  [Feature.updateOccurrencesFromCurrentKeyEvent,      present,    HubActions.HubUpdateOccurrencesFromCurrentKeyEventSync,      built(CalendarEvent)],
  [Feature.deleteKeyEvent,                            present,    HubActions.HubDeleteKeyEventSync,                            asSent],
  [Feature.deleteOccurrenceKeyEvent,                  present,    HubActions.HubDeleteOccurrenceKeyEventSync,                  one(CalendarEvent)],
  [Feature.deleteOccurrencesFromCurrentKeyEvent,      present,    HubActions.HubDeleteOccurrencesFromCurrentKeyEventSync,      one(CalendarEvent)],
  [Feature.googleCreateEvent,                         present,    HubActions.HubCreateGoogleEventSync,                         built(CalendarEvent)],
  [Feature.googleDeleteEvent,                         present,    HubActions.HubDeleteGoogleEventSync,                         built(CalendarEvent)],
  [Feature.googleUpdateEvent,                         present,    HubActions.HubUpdateGoogleEventSync,                         built(CalendarEvent)],
  [Feature.googleUpdateOrDeleteOccurrenceEvent,       present,    HubActions.HubUpdateOrDeleteOccurrenceGoogleEventSync,       built(CalendarEvent)],
  [Feature.outlookCreateEvent,                        present,    HubActions.HubCreateOutlookEventSync,                        built(CalendarEventItem)],
  [Feature.outlookDeleteEvent,                        present,    HubActions.HubDeleteOutlookEventSync,                        built(CalendarEvent)],
  [Feature.outlookUpdateEvent,                        present,    HubActions.HubUpdateOutlookEventSync,                        built(CalendarEventItem)],
  [Feature.createItineraryEventsKeyEvent,             present,    HubActions.HubCreateKeyEventSync,                            one(CalendarEvent)],
  [Feature.syncCalendars,                             exactly(2), HubActions.HubCalendarsBroadcastSync,                        inOrder],
  [Feature.calendarSyncProgress,                      present,    HubActions.HubCalendarBroadcastImportProgressSync,           asSent],
  [Feature.calendarSyncFailed,                        present,    HubActions.HubCalendarSyncFailed,                            asSent],
  [Feature.setProgram,                                always,     HubActions.HubSetProgram,                                    none],
  [Feature.deleteProgram,                             always,     HubActions.HubDeleteProgram,                                 none],
  [Feature.updateProgramFeatures,                     present,    HubActions.HubUpdateProgramFeatures,                         built(ProgramFeatures)],
  [Feature.sendPost,                                  present,    HubActions.HubReceivedDashboardPostUpdates,                  one(DashboardPost)],
  [Feature.deletePost,                                present,    HubActions.HubDeleteDashboardPost,                           asSent],
  [Feature.removeGroups,                              present,    HubActions.HubRemoveGroups,                                  asSent],
  [Feature.updateExternalLinkModels,                  present,    HubActions.HubUpdateExternalLinkModels,                      built(ExternalLinkModel)],
  [Feature.updateLibraryItemsModifiedDate,            exactly(2), HubActions.HubUpdateLibraryItemsModifiedDate,                inOrder],
  [Feature.updateGroups,                              present,    HubActions.HubUpdateGroups,                                  built(Group)],
  [Feature.updateAttendance,                          exactly(2), HubActions.HubCalendarUpdateAttendance,                      record('calendarEventId', 'attendingCount')],
  [Feature.deleteCalendars,                           present,    HubActions.HubDeleteCalendars,                               asSent],
  [Feature.updateCalendar,                            present,    HubActions.HubUpdateCalendar,                                asSent],
  [Feature.createOrUpdateRolePrograms,                present,    HubActions.HubCreateOrUpdateRolePrograms,                    each(NamedEntity)],
  [Feature.deleteRolePrograms,                        present,    HubActions.HubDeleteRolePrograms,                            asSent],
  [Feature.removeContents,                            present,    HubActions.HubRemoveContents,                                asSent],
  [Feature.updateContents,                            present,    HubActions.HubUpdateContents,                                fieldsNamed('oldId', 'updatedContentId')],
  [Feature.addWallNotifications,                      present,    HubActions.HubAddWallNotifications,                          asSent],
  [Feature.deleteWallNotifications,                   present,    HubActions.HubDeleteWallNotifications,                       asSent],
];

/** Everything that the server calls, in the order in which it is registered. */
export const hubEvents: HubEvent[] = rows.map(([method, check, action, fields]) => ({
  method,
  toAction: args => (check(args) ? new action(...fields(args)) : null),
}));
