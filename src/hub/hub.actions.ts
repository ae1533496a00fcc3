import type { HubConnectionStatus } from './hub-connection-status';
import type { PersonAvailability, UploadedPerson } from './hub-records';
import type { PersonNetworkStatus } from './person-network-status';
import type { AttachedFile } from '~/core/models/attached-file';
import type { Attachment } from '~/core/models/attachment';
import type { Calendar } from '~/core/models/calendar';
import type { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { ChatMessage } from '~/core/models/chat-message';
import type { ChatMessageBase } from '~/core/models/chat-message-base';
import type { Contact } from '~/core/models/contact';
import type { Conversation } from '~/core/models/conversation';
import type { CurrentUser } from '~/core/models/current-user';
import type { DashboardPost } from '~/core/models/dashboard-post';
import type { ExternalLink } from '~/core/models/external-link';
import type { Group } from '~/core/models/group';
import type { IdsRequest } from '~/core/models/ids-request';
import type { ImportedCalendar } from '~/core/models/imported-calendar';
import type { JoinProgramRequest } from '~/core/models/join-program-request';
import type { MessageReaction } from '~/core/models/message-reaction';
import type { NamedEntity } from '~/core/models/named-entity';
import type { Notification } from '~/core/models/notification';
import type { NotificationSetting } from '~/core/models/notification-setting';
import type { NotificationSilentData } from '~/core/models/notification-silent-data';
import type { Program } from '~/core/models/program';
import type { ProgramFeatures } from '~/core/models/program-features';
import type { SynchronizationData } from '~/core/models/synchronization-data';
import type { VideoCallInvitation } from '~/core/models/video-call-invitation';
import type { PushNotification } from '~/notifications/push-notification';

export class HubConnect {
  static readonly type = '[Hub] Connect';
}

export class HubReconnect {
  static readonly type = '[Hub] Reconnect';
}

export class HubDisconnect {
  static readonly type = '[Hub] Disconnect';
}

export class HubUnregisterDevice {
  static readonly type = '[Hub] Unregister device';
}

export class HubSetStatus {
  static readonly type = '[Hub] Set status';
  constructor(readonly payload: HubConnectionStatus) {}
}

export class HubSetError {
  static readonly type = '[Hub] Set error';
  constructor(readonly payload: unknown) {}
}

export class HubReceivedNewData {
  static readonly type = '[Hub] Received new data';
  constructor(readonly updateTime: number) {}
}

export class HubAddOfflineAction {
  static readonly type = '[Hub] Add offline action';
  constructor(
    readonly method: string,
    readonly args: unknown[],
  ) {}
}

export class HubHasMobileUpdate {
  static readonly type = '[Hub] Has mobile update';
  constructor(readonly createTime: number) {}
}

export class HubSynchronization {
  static readonly type = '[Hub] Synchronization';
  constructor(readonly payload: SynchronizationData) {}
}

export class HubSetUsersOnline {
  static readonly type = '[Hub] Set users online';
  constructor(readonly payload: PersonAvailability[]) {}
}

export class HubSetNetworkStatus {
  static readonly type = '[Hub] Set network status';
  constructor(readonly payload: PersonAvailability & { status: PersonNetworkStatus }) {}
}

export class HubUpdateUserAvailabilityStatus {
  static readonly type = '[Hub] Update user availability status';
  constructor(readonly payload: PersonAvailability) {}
}

export class HubUpdateUserAvailabilityStatusByCall {
  static readonly type = '[Hub] Update user availability status by call';
  constructor(readonly payload: PersonAvailability) {}
}

export class HubLogout {
  static readonly type = '[Hub] Logout';
}

export class HubNavigateFromPushNotifications {
  static readonly type = '[Hub] Navigate from push notifications';
  constructor(readonly payload: PushNotification) {}
}

export class HubJoinProgramApproved {
  static readonly type = '[Hub] Join program approved';
  constructor(readonly payload: number) {}
}

export class HubJoinProgramDenied {
  static readonly type = '[Hub] Join program denied';
}

export class HubPersonJoinProgramStarted {
  static readonly type = '[Hub] person join program started';
  constructor(readonly payload: Program) {}
}

export class HubPersonJoinProgramFinished {
  static readonly type = '[Hub] person join program finished';
  constructor(readonly payload: number) {}
}

export class HubMassUploadPersonStarted {
  static readonly type = '[Hub] mass upload person started';
  constructor(readonly payload: UploadedPerson[]) {}
}

export class HubMassUploadPersonFinished {
  static readonly type = '[Hub] mass upload person finished';
  constructor(readonly payload: IdsRequest) {}
}

export class HubPersonSendRequestToJoin {
  static readonly type = '[Hub] person send request to join';
  constructor(readonly payload: JoinProgramRequest) {}
}

export class HubPersonDeleteRequestToJoin {
  static readonly type = '[Hub] person delete request to join';
  constructor(readonly payload: JoinProgramRequest) {}
}

export class HubSentInvitesToPersons {
  static readonly type = '[Hub] Sent invites to persons';
  constructor(readonly payload: number) {}
}

export class HubAddMessage {
  static readonly type = '[Hub] Add message';
  constructor(readonly payload: ChatMessage) {}
}

export class HubAddOrUpdateContacts {
  static readonly type = '[Hub] Add or update contacts';
  constructor(readonly payload: Contact[]) {}
}

export class HubAddOrUpdateProgram {
  static readonly type = '[Hub] Add or update program';
  constructor(readonly payload: Program) {}
}

export class HubAddReadStatus {
  static readonly type = '[Hub] Add Read Status';
  constructor(readonly payload: number[]) {}
}

export class HubAddTyping {
  static readonly type = '[Hub] Add typing';
  constructor(readonly payload: { personId: number; conversationId: number }) {}
}

export class HubDeleteAttachment {
  static readonly type = '[Hub] Delete attachment';
  constructor(
    readonly conversationId: number,
    readonly fileIds: number[],
    readonly attachmentUuids: string[],
  ) {}
}

export class HubDeleteConversation {
  static readonly type = '[Hub] Delete conversation';
  constructor(readonly payload: number) {}
}

export class HubReadChat {
  static readonly type = '[Hub] Read chat';
  constructor(readonly payload: { conversationId: number; unreadCount: number }) {}
}

export class HubReadMessage {
  static readonly type = '[Hub] Read message';
  constructor(readonly payload: { messageId: number; conversationId: number }) {}
}

export class HubReadMessages {
  static readonly type = '[Hub] Read messages';
  constructor(
    readonly conversationId: number,
    readonly lastReadIndexNumber: number,
  ) {}
}

export class HubAddChatGroups {
  static readonly type = '[Hub] Add chat groups';
  constructor(readonly groups: Group[]) {}
}

export class HubUpdateChatGroups {
  static readonly type = '[Hub] Update chat groups';
  constructor(readonly groups: Group[]) {}
}

export class HubRemoveChatGroups {
  static readonly type = '[Hub] Remove chat groups';
  constructor(readonly groupIds: number[]) {}
}

export class HubUpdateAttachmentStatus {
  static readonly type = '[Hub] Update Attachment Status';
  constructor(
    readonly attachment: Attachment,
    readonly conversationId: number,
  ) {}
}

export class HubProcessedExternalLinks {
  static readonly type = '[Hub] Processed external links';
  constructor(
    readonly messageId: number,
    readonly processedBody: string,
  ) {}
}

export class HubUpdateConversation {
  static readonly type = '[Hub] Update conversation';
  constructor(readonly payload: Conversation) {}
}

export class HubUpdateFiles {
  static readonly type = '[Hub] Update files';
  constructor(readonly payload: AttachedFile[]) {}
}

export class HubUpdateMessage {
  static readonly type = '[Hub] Update message';
  constructor(readonly payload: ChatMessage) {}
}

export class HubMessageSaved {
  static readonly type = '[Hub] Message saved';
  constructor(readonly payload: ChatMessageBase) {}
}

export class HubMessagesUnsaved {
  static readonly type = '[Hub] Messages unsaved';
  constructor(readonly conversationId: number) {}
}

export class HubMessageUnsaved {
  static readonly type = '[Hub] Message unsaved';
  constructor(
    readonly conversationId: number,
    readonly messageId: number,
  ) {}
}

export class HubUploadedAttachment {
  static readonly type = '[Hub] Uploaded attachment';
  constructor(
    readonly attachment: Attachment,
    readonly conversationId: number,
    readonly senderId: number,
  ) {}
}

export class HubInvitedToVideoCall {
  static readonly type = '[Hub] Invited to video call';
  constructor(readonly payload: VideoCallInvitation) {}
}

export class HubUserLeftVideoConference {
  static readonly type = '[Hub] User left video conference';
  constructor(readonly room: string) {}
}

export class HubCurrentUserJoinedToVideoCall {
  static readonly type = '[Hub] Current user joined to video call';
  constructor(readonly conversationId: number) {}
}

export class HubCurrentUserDeclinedVideoCall {
  static readonly type = '[Hub] Current user declined video call';
  constructor(readonly conversationId: number) {}
}

export class HubAddMessageReaction {
  static readonly type = '[Hub] Add message reaction';
  constructor(readonly messageReaction: MessageReaction) {}
}

export class HubDeleteMessageReaction {
  static readonly type = '[Hub] Delete message reaction';
  constructor(readonly messageReactionId: number) {}
}

export class HubAddNotifications {
  static readonly type = '[Hub] Add notifications';
  constructor(readonly payload: Notification) {}
}

export class HubDeleteNotificationByIds {
  static readonly type = '[Hub] Delete notification by ids';
  constructor(readonly payload: number[]) {}
}

export class HubLazyLoadNotifications {
  static readonly type = '[Hub] Lazy load notifications';
  constructor(readonly notifications: Notification[]) {}
}

export class HubDeleteAllNotifications {
  static readonly type = '[Hub] Delete all notifications';
}

export class HubDeleteNotificationsByProgramId {
  static readonly type = '[Hub] Delete notifications by program id';
  constructor(readonly programId: number | null) {}
}

export class HubUpdateNotificationSettings {
  static readonly type = '[Hub] Update notification settings';
  constructor(readonly payload: NotificationSetting[]) {}
}

export class HubUpdateNotificationSilentData {
  static readonly type = '[Hub] Update notification silent data';
  constructor(readonly payload: NotificationSilentData) {}
}

export class HubQuizExpired {
  static readonly type = '[Hub] Quiz Expired';
  constructor(readonly payload: number) {}
}

export class HubCalendarsBroadcastImport {
  static readonly type = '[Hub] Calendars broadcast import';
  constructor(
    readonly payload: ImportedCalendar[],
    readonly appId: string,
  ) {}
}

export class HubCalendarsBroadcastImportFailed {
  static readonly type = '[Hub] Calendars broadcast import failed';
  constructor(
    readonly calendarId: number,
    readonly message: string,
    readonly appId: string,
  ) {}
}

export class HubCreateCalendarEventSync {
  static readonly type = '[Hub] Create calendar event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubUpdateCalendarEventSync {
  static readonly type = '[Hub] Update calendar event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubUpdateOccurrenceCalendarEventSync {
  static readonly type = '[Hub] Update occurrence calendar event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubUpdateOccurrencesFromCurrentCalendarEventSync {
  static readonly type = '[Hub] Update occurrences from current calendar event sync';
  constructor(readonly payload: CalendarEvent[]) {}
}

export class HubDeleteCalendarEventSync {
  static readonly type = '[Hub] Delete calendar event sync';
  constructor(readonly payload: number) {}
}

export class HubDeleteOccurrenceCalendarEventSync {
  static readonly type = '[Hub] Delete occurrence calendar event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubDeleteOccurrencesFromCurrentCalendarEventSync {
  static readonly type = '[Hub] Delete occurrences from current calendar event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubCreateKeyEventSync {
  static readonly type = '[Hub] Create key event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubUpdateKeyEventSync {
  static readonly type = '[Hub] Update key event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubUpdateExternalLinks {
  static readonly type = '[Hub] Update External Links';
  constructor(
    readonly postId: number,
    readonly links: string,
  ) {}
}

export class HubUpdatePostComment {
  static readonly type = '[Hub] Update post comment';
  constructor(
    readonly postId: number,
    readonly comment: string,
  ) {}
}

export class HubUpdateOccurrenceKeyEventSync {
  static readonly type = '[Hub] Update occurrence key event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubUpdateOccurrencesFromCurrentKeyEventSync {
  static readonly type = '[Hub] Update occurrences from current key event sync';
  constructor(readonly payload: CalendarEvent[]) {}
}

export class HubDeleteKeyEventSync {
  static readonly type = '[Hub] Delete key event sync';
  constructor(readonly payload: number) {}
}

export class HubDeleteOccurrenceKeyEventSync {
  static readonly type = '[Hub] Delete occurrence key event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubDeleteOccurrencesFromCurrentKeyEventSync {
  static readonly type = '[Hub] Delete occurrences from current key event sync';
  constructor(readonly payload: CalendarEvent) {}
}

export class HubCreateGoogleEventSync {
  static readonly type = '[Hub] Create google event sync';
  constructor(readonly payload: CalendarEvent[]) {}
}

export class HubDeleteGoogleEventSync {
  static readonly type = '[Hub] Delete google event sync';
  constructor(readonly payload: CalendarEvent[]) {}
}

export class HubUpdateGoogleEventSync {
  static readonly type = '[Hub] Update google event sync';
  constructor(readonly payload: CalendarEvent[]) {}
}

export class HubUpdateOrDeleteOccurrenceGoogleEventSync {
  static readonly type = '[Hub] Update or delete occurrence google event sync';
  constructor(readonly payload: CalendarEvent[]) {}
}

export class HubCreateOutlookEventSync {
  static readonly type = '[Hub] Create outlook event sync';
  constructor(readonly payload: CalendarEventItem[]) {}
}

export class HubDeleteOutlookEventSync {
  static readonly type = '[Hub] Delete outlook event sync';
  constructor(readonly payload: CalendarEvent[]) {}
}

export class HubUpdateOutlookEventSync {
  static readonly type = '[Hub] Update outlook event sync';
  constructor(readonly payload: CalendarEventItem[]) {}
}

export class HubCalendarsBroadcastSync {
  static readonly type = '[Hub] Calendars broadcast sync';
  constructor(
    readonly calendars: Calendar[],
    readonly appId: string,
  ) {}
}

export class HubCalendarBroadcastImportProgressSync {
  static readonly type = '[Hub] Calendar broadcast import progress sync';
  constructor(readonly progress: number) {}
}

export class HubCalendarSyncFailed {
  static readonly type = '[Hub] Calendar sync failed';
  constructor(readonly message: string) {}
}

export class HubSetProgram {
  static readonly type = '[Hub] Set program';
  /**
   * @param person The user's record with the new team. Undefined if an event from the server has triggered the action.
   */
  constructor(readonly person?: CurrentUser) {}
}

export class HubDeleteProgram {
  static readonly type = '[Hub] Delete program';
}

export class HubUpdateProgramFeatures {
  static readonly type = '[Hub] Update program features';
  constructor(readonly payload: ProgramFeatures) {}
}

export class HubReceivedDashboardPostUpdates {
  static readonly type = '[Hub] Received dashboard post updates';
  constructor(readonly payload: DashboardPost) {}
}

export class HubDeleteDashboardPost {
  static readonly type = '[Hub] Delete dashboard post';
  constructor(readonly payload: number) {}
}

export class HubRemoveGroups {
  static readonly type = '[Hub] Remove groups';
  constructor(readonly payload: number[]) {}
}

export class HubUpdateExternalLinkModels {
  static readonly type = '[Hub] Update external link models';
  constructor(readonly payload: ExternalLink[]) {}
}

export class HubUpdateLibraryItemsModifiedDate {
  static readonly type = '[Hub] Update library items modified date';
  constructor(
    readonly fileEntryIds: number[],
    readonly modifiedDate: number,
  ) {}
}

export class HubUpdateGroups {
  static readonly type = '[Hub] Update groups';
  constructor(readonly payload: Group[]) {}
}

export class HubCalendarUpdateAttendance {
  static readonly type = '[Hub] Calendar update attendance';
  constructor(readonly payload: { calendarEventId: number; attendingCount: number }) {}
}

export class HubDeleteCalendars {
  static readonly type = '[Hub] Delete calendars';
  constructor(readonly calendarIds: number[]) {}
}

export class HubUpdateCalendar {
  static readonly type = '[Hub] Update calendar';
  constructor(readonly calendar: Calendar) {}
}

export class HubCreateOrUpdateRolePrograms {
  static readonly type = '[Hub] Create or Update role programs';
  constructor(readonly payload: NamedEntity[]) {}
}

export class HubDeleteRolePrograms {
  static readonly type = '[Hub] Delete role programs';
  constructor(readonly payload: IdsRequest) {}
}

export class HubRemoveContents {
  static readonly type = '[Hub] Remove contents';
  constructor(readonly contentIds: number[]) {}
}

export class HubUpdateContents {
  static readonly type = '[Hub] Update contents';
  constructor(
    readonly oldId: number,
    readonly updatedContentId: number,
  ) {}
}

export class HubAddWallNotifications {
  static readonly type = '[Hub] Add wall notifications';
  constructor(readonly notifications: Notification[]) {}
}

export class HubDeleteWallNotifications {
  static readonly type = '[Hub] Delete wall notifications';
  constructor(readonly notificationIds: number[]) {}
}
