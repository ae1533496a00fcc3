import type { SharedLocationResponse } from '~/core/enums/chat';
import type { FeatureKind } from '~/core/enums/features';
import type { Assign } from '~/core/models/assign';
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

export interface CheckinRequest {
  requestMessage: ChatMessage;
  responseMessage: ChatMessage | null;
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
