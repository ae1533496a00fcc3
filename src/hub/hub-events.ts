import * as HubActions from './hub.actions';
import { ChatHubMethods as Chat, FeatureHubMethods as Feature, type HubMethod } from './hub-methods';
import {
  type Row,
  always,
  asSent,
  built,
  each,
  exactly,
  fieldsNamed,
  filled,
  firstBuilt,
  inOrder,
  none,
  one,
  present,
  record,
} from './hub-rows';
import { SystemHubMethods as System } from './system-hub-methods';
import { LoadUnreadMessagesCount } from '~/chat/data/chat.actions';
import { AttachedFile } from '~/core/models/attached-file';
import { Attachment } from '~/core/models/attachment';
import { CalendarEvent } from '~/core/models/calendar-event';
import { CalendarEventItem } from '~/core/models/calendar-event-item';
import { ChatMessage } from '~/core/models/chat-message';
import { Contact } from '~/core/models/contact';
import { Conversation } from '~/core/models/conversation';
import { DashboardPost } from '~/core/models/dashboard-post';
import { ExternalLink } from '~/core/models/external-link';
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

export interface HubEvent {
  method: string;
  /** A call in an unexpected form becomes nothing. */
  toAction(args: unknown): object | null;
}

/** How a call's arguments are read, when it counts, and which action it becomes. */
// prettier-ignore
const rows = {
  [System.setUsersOnline]:                             asSent(always, HubActions.HubSetUsersOnline),
  [System.setNetworkStatus]:                           record(exactly(3), HubActions.HubSetNetworkStatus, 'personId', 'status', 'availabilityStatus'),
  [System.updateAvailabilityStatus]:                   asSent(present, HubActions.HubUpdateUserAvailabilityStatus),
  [System.updateAvailabilityStatusByCall]:             asSent(present, HubActions.HubUpdateUserAvailabilityStatusByCall),
  [System.logout]:                                     none(always, HubActions.HubLogout),
  [System.navigateFromPushNotification]:               inOrder(exactly(1), HubActions.HubNavigateFromPushNotifications),
  [System.joinProgramApproved]:                        asSent(present, HubActions.HubJoinProgramApproved),
  [System.joinProgramDenied]:                          none(always, HubActions.HubJoinProgramDenied),
  [System.updateChatUnreadCount]:                      none(always, LoadUnreadMessagesCount),
  [System.personJoinProgramStarted]:                   asSent(present, HubActions.HubPersonJoinProgramStarted),
  [System.personJoinProgramFinished]:                  asSent(present, HubActions.HubPersonJoinProgramFinished),
  [System.massUploadPersonStarted]:                    asSent(present, HubActions.HubMassUploadPersonStarted),
  [System.massUploadPersonFinished]:                   asSent(present, HubActions.HubMassUploadPersonFinished),
  [System.personSendRequestToJoin]:                    asSent(present, HubActions.HubPersonSendRequestToJoin),
  [System.personDeleteRequestToJoin]:                  asSent(present, HubActions.HubPersonDeleteRequestToJoin),
  [System.sentInvitesToPersons]:                       asSent(present, HubActions.HubSentInvitesToPersons),
  [Chat.addMessage]:                                   built(present, HubActions.HubAddMessage, ChatMessage),
  [Chat.addOrUpdateContacts]:                          built(filled, HubActions.HubAddOrUpdateContacts, Contact),
  [Chat.addOrUpdateProgram]:                           built(present, HubActions.HubAddOrUpdateProgram, Program),
  [Chat.addReadStatus]:                                asSent(present, HubActions.HubAddReadStatus),
  [Chat.addTyping]:                                    record(exactly(2), HubActions.HubAddTyping, 'personId', 'conversationId'),
  [Chat.deleteAttachments]:                            inOrder(exactly(3), HubActions.HubDeleteAttachment),
  [Chat.deleteConversation]:                           asSent(present, HubActions.HubDeleteConversation),
  [Chat.readChat]:                                     record(exactly(2), HubActions.HubReadChat, 'conversationId', 'unreadCount'),
  [Chat.readMessage]:                                  record(exactly(2), HubActions.HubReadMessage, 'messageId', 'conversationId'),
  [Chat.messagesRead]:                                 inOrder(present, HubActions.HubReadMessages),
  [Chat.addChatGroups]:                                asSent(present, HubActions.HubAddChatGroups),
  [Chat.updateChatGroups]:                             asSent(present, HubActions.HubUpdateChatGroups),
  [Chat.removeChatGroups]:                             asSent(present, HubActions.HubRemoveChatGroups),
  [Chat.updateAttachmentStatus]:                       firstBuilt(exactly(2), HubActions.HubUpdateAttachmentStatus, Attachment),
  [Chat.processedExternalLinks]:                       inOrder(exactly(2), HubActions.HubProcessedExternalLinks),
  [Chat.updateConversation]:                           built(present, HubActions.HubUpdateConversation, Conversation),
  [Chat.updateFiles]:                                  built(filled, HubActions.HubUpdateFiles, AttachedFile),
  [Chat.updateMessage]:                                built(present, HubActions.HubUpdateMessage, ChatMessage),
  [Chat.messageSaved]:                                 asSent(present, HubActions.HubMessageSaved),
  [Chat.messagesUnsaved]:                              asSent(present, HubActions.HubMessagesUnsaved),
  [Chat.messageUnsaved]:                               inOrder(present, HubActions.HubMessageUnsaved),
  [Chat.uploadedAttachment]:                           firstBuilt(exactly(3), HubActions.HubUploadedAttachment, Attachment),
  [Chat.invitedToVideoCall]:                           built(present, HubActions.HubInvitedToVideoCall, VideoCallInvitation),
  [Chat.leftVideoConference]:                          inOrder(filled, HubActions.HubUserLeftVideoConference),
  [Chat.joinedToVideoCall]:                            inOrder(filled, HubActions.HubCurrentUserJoinedToVideoCall),
  [Chat.declinedVideoCall]:                            inOrder(filled, HubActions.HubCurrentUserDeclinedVideoCall),
  [Chat.addMessageReaction]:                           built(present, HubActions.HubAddMessageReaction, MessageReaction),
  [Chat.deleteMessageReaction]:                        asSent(present, HubActions.HubDeleteMessageReaction),
  [Feature.addNotification]:                           one(present, HubActions.HubAddNotifications, Notification),
  [Feature.deleteNotificationsByIds]:                  asSent(present, HubActions.HubDeleteNotificationByIds),
  [Feature.lazyLoadNotifications]:                     asSent(present, HubActions.HubLazyLoadNotifications),
  [Feature.deleteAllNotifications]:                    none(always, HubActions.HubDeleteAllNotifications),
  [Feature.deleteNotificationsByProgramId]:            asSent(always, HubActions.HubDeleteNotificationsByProgramId),
  [Feature.updateNotificationSettings]:                built(filled, HubActions.HubUpdateNotificationSettings, NotificationSetting),
  [Feature.updateNotificationSilentData]:              one(present, HubActions.HubUpdateNotificationSilentData, NotificationSilentData),
  [Feature.quizExpired]:                               asSent(present, HubActions.HubQuizExpired),
  [Feature.importCalendars]:                           firstBuilt(exactly(2), HubActions.HubCalendarsBroadcastImport, ImportedCalendar),
  [Feature.importCalendarsFailed]:                     inOrder(exactly(3), HubActions.HubCalendarsBroadcastImportFailed),
  [Feature.createCalendarEvent]:                       one(present, HubActions.HubCreateCalendarEventSync, CalendarEvent),
  [Feature.updateCalendarEvent]:                       one(present, HubActions.HubUpdateCalendarEventSync, CalendarEvent),
  [Feature.updateOccurrenceCalendarEvent]:             one(present, HubActions.HubUpdateOccurrenceCalendarEventSync, CalendarEvent),
  [Feature.updateOccurrencesFromCurrentCalendarEvent]: built(present, HubActions.HubUpdateOccurrencesFromCurrentCalendarEventSync, CalendarEvent),
  [Feature.deleteCalendarEvent]:                       asSent(present, HubActions.HubDeleteCalendarEventSync),
  [Feature.deleteOccurrenceCalendarEvent]:             one(present, HubActions.HubDeleteOccurrenceCalendarEventSync, CalendarEvent),
  [Feature.deleteOccurrencesFromCurrentCalendarEvent]: one(present, HubActions.HubDeleteOccurrencesFromCurrentCalendarEventSync, CalendarEvent),
  [Feature.createItineraryEventsCalendar]:             one(present, HubActions.HubCreateCalendarEventSync, CalendarEvent),
  [Feature.createKeyEvent]:                            one(present, HubActions.HubCreateKeyEventSync, CalendarEvent),
  [Feature.updateKeyEvent]:                            one(present, HubActions.HubUpdateKeyEventSync, CalendarEvent),
  [Feature.updateExternalLinks]:                       inOrder(exactly(2), HubActions.HubUpdateExternalLinks),
  [Feature.updatePostComment]:                         inOrder(exactly(2), HubActions.HubUpdatePostComment),
  [Feature.updateOccurrenceKeyEvent]:                  one(present, HubActions.HubUpdateOccurrenceKeyEventSync, CalendarEvent),
  [Feature.updateOccurrencesFromCurrentKeyEvent]:      built(present, HubActions.HubUpdateOccurrencesFromCurrentKeyEventSync, CalendarEvent),
  [Feature.deleteKeyEvent]:                            asSent(present, HubActions.HubDeleteKeyEventSync),
  [Feature.deleteOccurrenceKeyEvent]:                  one(present, HubActions.HubDeleteOccurrenceKeyEventSync, CalendarEvent),
  [Feature.deleteOccurrencesFromCurrentKeyEvent]:      one(present, HubActions.HubDeleteOccurrencesFromCurrentKeyEventSync, CalendarEvent),
  [Feature.googleCreateEvent]:                         built(present, HubActions.HubCreateGoogleEventSync, CalendarEvent),
  [Feature.googleDeleteEvent]:                         built(present, HubActions.HubDeleteGoogleEventSync, CalendarEvent),
  [Feature.googleUpdateEvent]:                         built(present, HubActions.HubUpdateGoogleEventSync, CalendarEvent),
  [Feature.googleUpdateOrDeleteOccurrenceEvent]:       built(present, HubActions.HubUpdateOrDeleteOccurrenceGoogleEventSync, CalendarEvent),
  [Feature.outlookCreateEvent]:                        built(present, HubActions.HubCreateOutlookEventSync, CalendarEventItem),
  [Feature.outlookDeleteEvent]:                        built(present, HubActions.HubDeleteOutlookEventSync, CalendarEvent),
  [Feature.outlookUpdateEvent]:                        built(present, HubActions.HubUpdateOutlookEventSync, CalendarEventItem),
  [Feature.createItineraryEventsKeyEvent]:             one(present, HubActions.HubCreateKeyEventSync, CalendarEvent),
  [Feature.syncCalendars]:                             inOrder(exactly(2), HubActions.HubCalendarsBroadcastSync),
  [Feature.calendarSyncProgress]:                      asSent(present, HubActions.HubCalendarBroadcastImportProgressSync),
  [Feature.calendarSyncFailed]:                        asSent(present, HubActions.HubCalendarSyncFailed),
  [Feature.setProgram]:                                none(always, HubActions.HubSetProgram),
  [Feature.deleteProgram]:                             none(always, HubActions.HubDeleteProgram),
  [Feature.updateProgramFeatures]:                     built(present, HubActions.HubUpdateProgramFeatures, ProgramFeatures),
  [Feature.sendPost]:                                  one(present, HubActions.HubReceivedDashboardPostUpdates, DashboardPost),
  [Feature.deletePost]:                                asSent(present, HubActions.HubDeleteDashboardPost),
  [Feature.removeGroups]:                              asSent(present, HubActions.HubRemoveGroups),
  [Feature.updateExternalLinkModels]:                  built(present, HubActions.HubUpdateExternalLinkModels, ExternalLink),
  [Feature.updateLibraryItemsModifiedDate]:            inOrder(exactly(2), HubActions.HubUpdateLibraryItemsModifiedDate),
  [Feature.updateGroups]:                              built(present, HubActions.HubUpdateGroups, Group),
  [Feature.updateAttendance]:                          record(exactly(2), HubActions.HubCalendarUpdateAttendance, 'calendarEventId', 'attendingCount'),
  [Feature.deleteCalendars]:                           asSent(present, HubActions.HubDeleteCalendars),
  [Feature.updateCalendar]:                            asSent(present, HubActions.HubUpdateCalendar),
  [Feature.createOrUpdateRolePrograms]:                each(present, HubActions.HubCreateOrUpdateRolePrograms, NamedEntity),
  [Feature.deleteRolePrograms]:                        asSent(present, HubActions.HubDeleteRolePrograms),
  [Feature.removeContents]:                            asSent(present, HubActions.HubRemoveContents),
  [Feature.updateContents]:                            fieldsNamed(present, HubActions.HubUpdateContents, 'oldId', 'updatedContentId'),
  [Feature.addWallNotifications]:                      asSent(present, HubActions.HubAddWallNotifications),
  [Feature.deleteWallNotifications]:                   asSent(present, HubActions.HubDeleteWallNotifications),
} satisfies Partial<Record<HubMethod, Row<never>>>;

/** What each call carries. The stand-in server is held to it. */
export type HubArguments = { [Method in keyof typeof rows]: Parameters<(typeof rows)[Method]>[0] };

/** Everything that the server calls, in the order in which it is registered. */
export const hubEvents: HubEvent[] = Object.entries<Row<any>>(rows).map(([method, toAction]) => ({ method, toAction }));
