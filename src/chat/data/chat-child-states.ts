import { AttachmentsState } from './attachments/attachments.state';
import { ContactsState } from './contacts/contacts.state';
import { GroupsState } from './contacts/groups.state';
import { ConversationsState } from './conversations/conversations.state';
import { GiphyState } from './gifs/giphy.state';
import { ChatLayoutState } from './layout/chat-layout.state';
import { MessagesState } from './messages/messages.state';
import { MessagesSearchState } from './search/messages-search.state';
import { FilesState } from './uploads/files.state';

/** No handler may rely on the order in which they hear an action. */
export const chatChildStates = [
  AttachmentsState,
  ChatLayoutState,
  ContactsState,
  ConversationsState,
  FilesState,
  GiphyState,
  GroupsState,
  MessagesSearchState,
  MessagesState,
];
