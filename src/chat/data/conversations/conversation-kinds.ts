import { ConversationType } from '~/core/enums/chat';
import { FeatureKind } from '~/core/enums/features';
import type { Conversation } from '~/core/models/conversation';

const chatTypes = [ConversationType.Private, ConversationType.Public, ConversationType.Feature];

export function isChatConversation({ type, featureType }: Conversation) {
  return chatTypes.includes(type) && featureType !== FeatureKind.Dashboard;
}

/** It carries the comments of a post on the wall. */
export function isDashboardConversation({ type, featureType }: Conversation) {
  return type === ConversationType.Feature && featureType === FeatureKind.Dashboard;
}

/** A private conversation and that of a group have their name and their members from elsewhere. */
export function isManagedByMembers({ type, featureType }: Conversation) {
  return type !== ConversationType.Private && featureType !== FeatureKind.Group;
}
