import type { SharedLocationResponse } from '~/core/enums/chat';
import type { FeatureKind } from '~/core/enums/features';
import type { Assign } from '~/core/models/assign';
import type { Attachment } from '~/core/models/attachment';
import type { ChatMessage } from '~/core/models/chat-message';

/** The hub announces the new conversation with this uuid as its `realmId`. */
interface CreateChatRequest {
  uuid: string;
}

export interface CreatePrivateChatRequest extends CreateChatRequest {
  recipientId: number;
}

export interface CreatePublicChatRequest extends CreateChatRequest {
  assignee: Partial<Assign>;
}

export interface CreateFeatureChatRequest extends CreateChatRequest {
  /** With the id of the event, board or group. */
  chat: { id: number; feature?: FeatureKind; title?: string };
}

export interface DashboardConversationsRequest {
  conversationIds: number[];
}

/** A message as it is posted: a GIF has no text, and files travel by themselves. */
export interface PostedMessage extends Omit<ChatMessage, 'attachments' | 'body' | 'processedBody'> {
  body: string | null;
  processedBody: string | null;
  attachments: (Omit<Attachment, 'content'> & { content: null })[];
}

export interface CheckinRequest {
  requestMessage: ChatMessage;
  responseMessage: PostedMessage;
  sharedLocationResponse: SharedLocationResponse;
}

export interface DraftMessageRequest {
  message: ChatMessage;
  featureType?: FeatureKind;
}

export interface AttachmentsCopyRequest {
  ids: number[];
  /** A folder of the library; null for its top. */
  to: number | null;
}
