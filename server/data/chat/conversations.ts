import { ConversationType, MeetingVideoCallStatus } from '../../../src/core/enums/chat';
import { FeatureKind } from '../../../src/core/enums/features';
import type { Conversation as ConversationModel } from '../../../src/core/models/conversation';
import type { Wire } from '../../wire';
import type { Call } from '../calls';
import { now } from '../time';
import { activeGroupsOf, nextId, teamsOf, type World } from '../world';
import { isUnread, lastTextOf, lastTypeOf, type Message } from './messages';

export interface Conversation {
  id: number;
  /** Given by the client that asked for it. */
  uuid?: string;
  type: ConversationType;
  title: string | null;
  programId: number;
  creatorId: number;
  /** Those of its groups among them. */
  personIds: number[];
  groupIds: number[];
  featureType: FeatureKind;
  featureId: number | null;
  /** The first has the index number 1, and there are no gaps. */
  messages: Message[];
  /** How far each member has read: the index number of the last message. */
  readUpTo: Record<number, number>;
  pinnedBy: Set<number>;
  mutedBy: Set<number>;
  hiddenBy: Set<number>;
  /** When former members left, or were removed. */
  lostAt: Record<number, number>;
  /** While one is running. */
  call?: Call;
  createTime: number;
  /** Of whatever any member sees of it. */
  updateTime: number;
}

export type NewConversation = Partial<Conversation> &
  Pick<Conversation, 'type' | 'programId' | 'creatorId' | 'personIds'>;

export function addConversation(world: World, details: NewConversation) {
  const conversation: Conversation = {
    id: nextId(world.conversations),
    title: null,
    groupIds: [],
    featureType: FeatureKind.Empty,
    featureId: null,
    messages: [],
    readUpTo: {},
    pinnedBy: new Set(),
    mutedBy: new Set(),
    hiddenBy: new Set(),
    lostAt: {},
    createTime: now(),
    updateTime: now(),
    ...details,
  };
  world.conversations.push(conversation);
  return conversation;
}

export const conversationById = (world: World, id: number) => world.conversations.find(other => other.id === id);

export const conversationsOf = (world: World, personId: number) =>
  world.conversations.filter(({ personIds }) => personIds.includes(personId));

/** It carries the comments of a post, and is no part of the chat's list. */
export const isOfWall = ({ type, featureType }: Conversation) =>
  type === ConversationType.Feature && featureType === FeatureKind.Dashboard;

export const chatGroupsOf = (world: World, personId: number) =>
  teamsOf(world, personId).flatMap(({ id }) => activeGroupsOf(world, id));

export const unreadMessages = (conversation: Conversation, personId: number) =>
  conversation.messages
    .slice(conversation.readUpTo[personId] ?? 0)
    .filter(message => isUnread(conversation, message, personId));

export function toConversation(conversation: Conversation, personId: number): Wire<ConversationModel> {
  const last = conversation.messages.at(-1);
  const answer = conversation.call?.answers[personId];
  return {
    id: conversation.id,
    indexNumber: conversation.id,
    type: conversation.type,
    title: conversation.title,
    programId: conversation.programId,
    creatorId: conversation.creatorId,
    personIds: conversation.personIds,
    groupIds: conversation.groupIds,
    featureType: conversation.featureType,
    featureId: conversation.featureId,
    isPinned: conversation.pinnedBy.has(personId),
    isMute: conversation.mutedBy.has(personId),
    isHide: conversation.hiddenBy.has(personId),
    isPermanentlyDeleted: false,
    initialMessageIndexNumber: 0,
    lastIndexNumber: conversation.messages.length,
    lastReadIndexNumber: conversation.readUpTo[personId] ?? 0,
    unreadCount: unreadMessages(conversation, personId).length,
    lastText: last ? lastTextOf(last) : null,
    lastMessageType: last ? lastTypeOf(last) : null,
    lastMessageSenderId: last?.senderId ?? null,
    lastTimeStampUtc: last?.createTime ?? conversation.createTime,
    videoCallRoomName: conversation.call?.room ?? null,
    videoCallStatus: answer?.status ?? MeetingVideoCallStatus.NoAnswer,
    videoCallStatusUpdateTime: answer?.time ?? null,
    updateTime: conversation.updateTime,
  };
}

/** All that a former member still learns of it. */
export const toLostConversation = ({ id, type, lostAt }: Conversation, personId: number): Wire<ConversationModel> => ({
  id,
  type,
  personIds: [],
  isPermanentlyDeleted: true,
  updateTime: lostAt[personId],
});
