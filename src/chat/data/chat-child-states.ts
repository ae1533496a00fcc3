import { AttachmentsState } from './attachments/attachments.state';
import { ContactsState } from './contacts/contacts.state';
import { GroupsState } from './contacts/groups.state';
import { ConversationsState } from './conversations/conversations.state';
import { GiphyState } from './gifs/giphy.state';
import { ChatLayoutState } from './layout/chat-layout.state';
import { MessagesState } from './messages/messages.state';
import { MessagesSearchState } from './search/messages-search.state';
import { FilesState } from './uploads/files.state';
import { MeetingVideoCallState } from '~/video-call/data/meeting-video-call.state';
import { VideoCallState } from '~/video-call/data/video-call.state';

/**
 * The slices of the chat's store. Their handlers of the same action run in an undefined order, so no handler may rely
 * on another one having run before.
 */
export const chatChildStates = [
  AttachmentsState,
  ChatLayoutState,
  ContactsState,
  ConversationsState,
  FilesState,
  GiphyState,
  GroupsState,
  MeetingVideoCallState,
  MessagesSearchState,
  MessagesState,
  VideoCallState,
];
