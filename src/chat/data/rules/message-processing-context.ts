import type { AttachedFile } from '~/core/models/attached-file';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Contact } from '~/core/models/contact';
import type { Conversation } from '~/core/models/conversation';

/** What the other slices know. */
export interface MessageProcessingData {
  userId: number | null;
  teamIds: readonly number[];
  contacts: readonly Contact[];
  /** The files that this client is uploading. */
  files: readonly AttachedFile[];
  /** The open one. */
  conversation?: Conversation | null;
}

export interface MessageProcessingContext {
  existingMessages: ChatMessage[];
  newMessages?: readonly ChatMessage[] | null;
  conversationId: number;
  data: MessageProcessingData;
  /** Uuids of the messages whose copy by text message this client has sent. */
  sentSmsIds?: ReadonlySet<string>;
  sentEmailIds?: ReadonlySet<string>;
  /** True unless it is given. */
  processFirstUnreadMessage?: boolean;
}
