import { randomUUID } from 'node:crypto';
import {
  ConversationType,
  MessageType,
  SharedLocationResponse,
  type MessageReactionKind,
} from '../../../src/core/enums/chat';
import type { FeatureKind } from '../../../src/core/enums/features';
import type { CodeSnippet } from '../../../src/core/models/code-snippet';
import type { QuotedMessage } from '../../../src/core/models/quoted-message';
import { fileById, storeFile } from '../files';
import { fullNameOf } from '../people';
import { samples } from '../sample-files';
import { northHarbour } from '../teams';
import { activeGroupsOf, personById, type World } from '../world';
import { bindFile, createAttachment } from './attachments';
import { addConversation, type Conversation } from './conversations';
import { findGifs, toGif } from './gifs';
import { previewsOfLinks, toCodePart } from './message-text';
import { addMessage, addReaction, erased, type Message } from './messages';

/** A conversation's past, in the short form in which the first data is written. */
export interface Talk {
  /** Without one it gets the next. */
  id?: number;
  title?: string;
  programId?: number;
  /** The first one made it. */
  personIds: number[];
  groupIds?: number[];
  /** The group, post or event whose own conversation it is. */
  feature?: [FeatureKind, id: number];
  pinnedBy?: number[];
  mutedBy?: number[];
  /** How many of the last messages each of these people has not read yet. */
  unread?: Record<number, number>;
  said: Line[];
}

export type Line = [time: number, senderId: number, body: string | null, more?: More];

type Sample = keyof typeof samples;
/** Under its own name or another one. */
type SampleFile = Sample | [Sample, string];

interface More {
  kind?: MessageType;
  files?: SampleFile[];
  /** The first one that a search for this finds. */
  gif?: string;
  code?: CodeSnippet;
  /** How many messages back the quoted one stands. */
  quotes?: number;
  at?: [latitude: number, longitude: number, text: string];
  reactions?: Partial<Record<MessageReactionKind, number[]>>;
  answeredBy?: number[];
  deniedBy?: number[];
  savedBy?: number[];
  isEdit?: boolean;
  isEmail?: boolean;
  isSms?: boolean;
  isDeleted?: boolean;
}

const sizes: Partial<Record<Sample, { width: number; height: number }>> = {
  largePicture: { width: 4000, height: 3000 },
  smallPicture: { width: 160, height: 120 },
  tallPicture: { width: 900, height: 1350 },
  widePicture: { width: 960, height: 600 },
  gif: { width: 320, height: 200 },
  video: { width: 640, height: 360 },
};

export function addTalk(world: World, talk: Talk) {
  const { id, title = null, programId = northHarbour, groupIds = [], feature, unread, said } = talk;
  const groups = groupIds.length ? activeGroupsOf(world, programId).filter(({ id }) => groupIds.includes(id)) : [];
  const personIds = [...new Set([...talk.personIds, ...groups.flatMap(group => group.personIds)])];
  const isPrivate = !title && personIds.length === 2;
  const conversation = addConversation(world, {
    ...(id && { id }),
    type: isPrivate ? ConversationType.Private : ConversationType.Public,
    ...(feature && { type: ConversationType.Feature, featureType: feature[0], featureId: feature[1] }),
    title,
    programId,
    creatorId: personIds[0],
    personIds,
    groupIds,
    pinnedBy: new Set(talk.pinnedBy),
    mutedBy: new Set(talk.mutedBy),
    createTime: said[0][0],
  });
  addPast(world, conversation, said, unread);
}

export function addPast(world: World, conversation: Conversation, said: Line[], unread: Talk['unread'] = {}) {
  for (const line of said) addLine(world, conversation, line);
  for (const id of conversation.personIds) conversation.readUpTo[id] = said.length - (unread[id] ?? 0);
  conversation.updateTime = said.at(-1)![0];
}

function addLine(world: World, conversation: Conversation, [createTime, senderId, body, more = {}]: Line) {
  const { kind = MessageType.Conversation, gif, code, quotes, at, isEdit, isEmail, isSms } = more;
  const each = (ids: number[] | undefined, value: number) => Object.fromEntries((ids ?? []).map(id => [id, value]));
  const message = addMessage(conversation, {
    createTime,
    senderId,
    messageType: kind,
    body,
    links: previewsOfLinks(body),
    codes: code && toCodePart([code]),
    giphy: gif && JSON.stringify(toGif(findGifs(gif)[0])),
    quotedMessage: quotes ? JSON.stringify(toQuote(world, conversation.messages.at(-quotes)!)) : null,
    checkInData: at && JSON.stringify(at.slice(0, 2)),
    specialText: at?.[2],
    askedIds: kind === MessageType.Acknowledge ? conversation.personIds.filter(id => id !== senderId) : [],
    answers: {
      ...each(more.answeredBy, SharedLocationResponse.Sended),
      ...each(more.deniedBy, SharedLocationResponse.Denied),
    },
    savedAt: each(more.savedBy, (createTime + 60) * 1000),
    isEdit,
    isEmail,
    isSms,
    ...(more.isDeleted && erased()),
  });
  for (const file of more.files ?? []) attachSample(world, message, file);
  for (const [react, personIds] of Object.entries(more.reactions ?? {})) {
    for (const personId of personIds) addReaction(message, personId, Number(react), createTime + 60);
  }
}

/** As a copy, so that deleting the message leaves the sample. */
function attachSample(world: World, message: Message, named: SampleFile) {
  const [sample, name] = typeof named === 'string' ? [named, samples[named].name] : named;
  const { type, bytes } = fileById(world, samples[sample].id)!;
  const uuid = randomUUID();
  const details = { uuid, title: name, mimeType: type, size: bytes.length, updateTime: message.createTime };
  const attachment = createAttachment({ ...details, ...sizes[sample] });
  const file = storeFile(world, { uuid, name, type, bytes, ownerId: message.senderId });
  bindFile(attachment, file, message.conversationId);
  message.attachments.push(attachment);
}

const toQuote = (world: World, { id, uuid, conversationId, senderId, body, createTime }: Message): QuotedMessage => ({
  messageId: id,
  messageUuid: uuid,
  conversationId,
  senderName: fullNameOf(personById(world, senderId)!),
  body: body ?? '',
  createTime,
  attachments: [],
  isManyAttachments: false,
});
