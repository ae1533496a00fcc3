import { randomUUID } from 'node:crypto';
import { ConversationType, MessageType } from '../../src/core/enums/chat';
import { FeatureKind } from '../../src/core/enums/features';
import type { Conversation as ConversationModel } from '../../src/core/models/conversation';
import type { Wire } from '../wire';
import { futsal, northHarbour, rosters } from './teams';
import { hoursAgo } from './time';

export interface Conversation {
  id: number;
  type: ConversationType;
  title: string | null;
  programId: number;
  creatorId: number;
  personIds: number[];
  featureType: FeatureKind;
  featureId: number | null;
  messages: Message[];
  /** How far each member has read: the index number of the last message. */
  readUpTo: Record<number, number>;
  pinnedBy: number[];
  mutedBy: number[];
  hiddenBy: number[];
  updateTime: number;
}

export interface Message {
  id: number;
  uuid: string;
  conversationId: number;
  senderId: number;
  messageType: MessageType;
  body: string;
  createTime: number;
  /** From 1, without gaps. */
  indexNumber: number;
}

interface Talk {
  title?: string;
  programId?: number;
  personIds: number[];
  pinnedBy?: number[];
  /** How many of the last messages each of these people has not read yet. */
  unread?: Record<number, number>;
  /** Sender, text, hours ago. */
  said: [number, string, number][];
}

const everybody = Object.values(rosters[northHarbour]).flat();

const talks: Talk[] = [
  {
    title: 'Goalkeepers',
    personIds: [101, 102, 111, 113, 120, 127],
    pinnedBy: [101],
    said: [
      [111, 'Morning! Is the keeper session still on pitch 2?', 1.3],
      [101, 'Yes, 17:30. Bring both pairs of gloves, it will be wet. Jonas, you have the new ones?', 1.2],
      [101, 'The plan for today is in the library.', 1.1],
      [102, 'Got them. See you there.', 1],
    ],
  },
  {
    title: 'Coaching staff',
    personIds: [101, 104, 112],
    pinnedBy: [101],
    unread: { 101: 2 },
    said: [
      [101, 'Squad list is in the library', 4],
      [112, 'Felix can train again, without contact.', 2],
      [104, 'Good. The referee for Saturday is confirmed.', 1.7],
    ],
  },
  {
    personIds: [101, 111],
    unread: { 101: 3 },
    said: [
      [101, 'How is the ankle?', 26],
      [111, 'Better!', 2.6],
      [111, 'I can run without pain.', 2.5],
      [111, 'Thanks coach, the physio said two more days', 2.4],
    ],
  },
  {
    title: 'Everyone',
    personIds: everybody,
    unread: { 102: 1, 103: 1 },
    said: [
      [104, 'New shirts have arrived.', 24 * 9],
      [101, 'Bus leaves at 8:15 sharp', 25],
    ],
  },
  {
    personIds: [101, 102],
    said: [
      [102, 'Thank you for today!', 27],
      [101, 'Well played today', 26],
    ],
  },
  {
    title: 'Parents',
    personIds: [101, 103, 129, 130],
    said: [[129, 'Who can bring oranges on Saturday?', 24 * 4]],
  },
  {
    title: 'First five',
    programId: futsal,
    personIds: [101, 102, 111, 113, 115, 117],
    said: [[113, 'Hall B is booked for Thursday.', 24 * 2]],
  },
];

export const createConversations = (): Conversation[] =>
  talks.map(({ title = null, programId = northHarbour, personIds, pinnedBy = [], unread = {}, said }, index) => {
    const id = index + 1;
    return {
      id,
      type: title ? ConversationType.Public : ConversationType.Private,
      title,
      programId,
      creatorId: personIds[0],
      personIds,
      featureType: FeatureKind.Empty,
      featureId: null,
      messages: said.map(([senderId, body, hours], index) => ({
        id: id * 100_000 + index + 1,
        uuid: randomUUID(),
        conversationId: id,
        senderId,
        messageType: MessageType.Conversation,
        body,
        createTime: hoursAgo(hours),
        indexNumber: index + 1,
      })),
      readUpTo: Object.fromEntries(personIds.map(personId => [personId, said.length - (unread[personId] ?? 0)])),
      pinnedBy,
      mutedBy: [],
      hiddenBy: [],
      updateTime: hoursAgo(said.at(-1)![2]),
    };
  });

export function toConversation(conversation: Conversation, personId: number): Wire<ConversationModel> {
  const { messages, readUpTo, pinnedBy, mutedBy, hiddenBy, ...shared } = conversation;
  const last = messages.at(-1);
  const lastReadIndexNumber = readUpTo[personId] ?? 0;
  return {
    ...shared,
    groupIds: [],
    isPinned: pinnedBy.includes(personId),
    isMute: mutedBy.includes(personId),
    isHide: hiddenBy.includes(personId),
    isPermanentlyDeleted: false,
    lastIndexNumber: last?.indexNumber ?? 0,
    lastReadIndexNumber,
    initialMessageIndexNumber: 0,
    unreadCount: unreadCount(conversation, personId),
    lastText: last?.body ?? null,
    lastMessageType: last?.messageType ?? null,
    lastMessageSenderId: last?.senderId ?? null,
    lastTimeStampUtc: last?.createTime ?? null,
    indexNumber: conversation.id,
  };
}

export const unreadCount = ({ messages, readUpTo }: Conversation, personId: number) =>
  messages.length - (readUpTo[personId] ?? 0);
