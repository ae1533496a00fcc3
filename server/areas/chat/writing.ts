import { AccessFlag } from '../../../src/core/enums/access';
import { MessageType } from '../../../src/core/enums/chat';
import { bindFile, createAttachment, type Attachment } from '../../data/chat/attachments';
import { conversationById, isOfWall, type Conversation } from '../../data/chat/conversations';
import { codePartOf } from '../../data/chat/message-text';
import { erased } from '../../data/chat/messages';
import { fileByUuid, removeFiles } from '../../data/files';
import { now } from '../../data/time';
import { flag, idIn, list, oneOf, optional, read, record, text, whole } from '../../input';
import { allow, found, refuse } from '../../refusal';
import type { Area } from '../../service';
import { tellOfComment } from '../wall/comments';
import { conversationFor, ownMessageFor } from './access';
import { changeMessage, markChanged, postMessage, previewLinks } from './changes';

const { Conversation: Plain, Acknowledge, Checkin, ShareLocation, Voice } = MessageType;
/** The others are the server's own. */
const writtenTypes = { Plain, Acknowledge, Checkin, ShareLocation, Voice };

const content = {
  body: optional(text),
  processedBody: optional(text),
  quotedMessage: optional(text),
  attachments: optional(list(record)),
};

const sent = {
  ...content,
  uuid: text,
  conversationId: whole,
  messageType: oneOf(writtenTypes),
  giphy: optional(text),
  checkInData: optional(text),
  specialText: optional(text),
  personIds: optional(list(whole)),
  isEmail: optional(flag),
  isSms: optional(flag),
};

export const writing: Area = (api, service) => {
  const { world, hub } = service;

  /** Phones send the file first, and a browser's may overtake its message. */
  function announced(attachment: unknown, senderId: number, conversationId: number) {
    const { uuid, title, mimeType, size, width, height, notes } = read(attachment, {
      uuid: text,
      title: text,
      mimeType: optional(text),
      size: optional(whole),
      width: optional(whole),
      height: optional(whole),
      notes: optional(text),
    });
    const file = fileByUuid(world, uuid);
    allow(!file || (file.ownerId === senderId && !file.conversationId), 'This file belongs to something else.');
    const details = { uuid, title, mimeType: mimeType ?? '', size: size ?? 0, width, height, notes };
    const created = createAttachment({ ...details, updateTime: now() });
    if (file) bindFile(created, file, conversationId);
    return created;
  }

  function discard({ id, personIds }: Conversation, attachments: Attachment[]) {
    if (!attachments.length) return;
    const fileIds = attachments.flatMap(({ fileId }) => fileId ?? []);
    removeFiles(world, file => fileIds.includes(file.id));
    hub.send(personIds, 'DeleteAttachments', [id, fileIds, attachments.map(({ uuid }) => uuid)]);
  }

  api.post('/Message/Send', ({ person, body }) => {
    const message = read(body, sent);
    const { uuid, messageType, giphy, quotedMessage, checkInData, specialText } = message;
    const conversation = conversationFor(world, person, message.conversationId, AccessFlag.Create);
    if (conversation.messages.some(other => other.uuid === uuid)) return;
    const codes = codePartOf(message.processedBody);
    const attachments = (message.attachments ?? []).map(file => announced(file, person.id, conversation.id));
    if (messageType === Plain && !message.body && !giphy && !codes && !attachments.length) {
      refuse(400, 'The message is empty.');
    }
    const asked = messageType === Acknowledge ? (message.personIds ?? conversation.personIds) : [];
    const posted = postMessage(service, conversation, {
      uuid,
      senderId: person.id,
      messageType,
      body: message.body ?? null,
      codes,
      giphy,
      quotedMessage,
      checkInData,
      specialText,
      attachments,
      askedIds: asked.filter(id => id !== person.id && conversation.personIds.includes(id)),
      isEmail: !!message.isEmail,
      isSms: !!message.isSms,
    });
    if (isOfWall(conversation)) tellOfComment(service, conversation, posted);
  });

  api.post('/Message/Update', ({ person, body }) => {
    const edited = read(body, { ...content, id: whole });
    const { conversation, message } = ownMessageFor(world, person, edited.id, AccessFlag.Edit);
    allow(oneOf(writtenTypes)(message.messageType), 'This message can’t be edited.');
    const stays = ({ uuid }: Attachment) => edited.attachments?.some(kept => kept['uuid'] === uuid) ?? true;
    const removed = message.attachments.filter(attachment => !stays(attachment));
    changeMessage(service, conversation, message, {
      body: edited.body ?? null,
      links: '',
      codes: codePartOf(edited.processedBody),
      quotedMessage: edited.quotedMessage,
      attachments: message.attachments.filter(stays),
      isEdit: true,
    });
    discard(conversation, removed);
    previewLinks(service, conversation, message);
  });

  api.get('/Message/Delete/:id', ({ person, params }) => {
    const { conversation, message } = ownMessageFor(world, person, idIn(params), AccessFlag.Delete);
    const { attachments, savedAt } = message;
    changeMessage(service, conversation, message, erased());
    discard(conversation, attachments);
    hub.send(Object.keys(savedAt).map(Number), 'MessageUnsaved', [conversation.id, message.id]);
    hub.send(conversation.personIds, 'UpdateChatUnreadCount');
  });

  // No copy goes anywhere.
  for (const way of ['Email', 'Sms'] as const) {
    api.get(`/Message/${way}/:id`, ({ person, params }) => {
      const { message } = ownMessageFor(world, person, idIn(params));
      message[`is${way}`] = true;
      markChanged(message);
    });
    api.get(`/Message/${way}Attachment/:id/:attachmentId`, ({ person, params }) => {
      const { attachments } = ownMessageFor(world, person, idIn(params)).message;
      const attachment = attachments.find(({ id }) => id === idIn(params, 'attachmentId'));
      found(attachment, 'This file no longer exists.');
    });
  }

  // The client keeps its drafts to itself, so none is ever asked for again.
  api.post('/Chat/GetDraftMessages', () => []);
  for (const name of ['SaveDraftMessage', 'DeleteDraftMessage']) {
    api.post(`/Chat/${name}`, ({ person, body }) => {
      const { message } = read(body, { message: record });
      conversationFor(world, person, read(message, { conversationId: whole }).conversationId);
    });
  }

  hub.on('AddTyping', (personId, _, conversationId) => {
    const conversation = conversationById(world, Number(conversationId));
    if (!conversation?.personIds.includes(personId)) return;
    const others = conversation.personIds.filter(id => id !== personId);
    hub.send(others, 'AddTyping', [personId, conversation.id]);
  });
};
