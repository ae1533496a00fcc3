import { FileKind } from '../../../src/core/enums/files';
import { toListed } from '../../data/chat/attachments';
import type { Conversation } from '../../data/chat/conversations';
import { fileById } from '../../data/files';
import { personById } from '../../data/world';
import { idIn, list, oneOf, optional, read, text, whole } from '../../input';
import { found } from '../../refusal';
import type { Area } from '../../service';
import { placeFor } from '../library/access';
import { addFile } from '../library/changes';
import { conversationFor } from './access';

type Row = ReturnType<typeof toListed>;

const byTime = (a: Row, b: Row) => a.updateTime! - b.updateTime!;

/** As the client places a new one among them, also among its equals. */
const orders = new Map<unknown, typeof byTime>([
  ['name', (a, b) => a.name!.localeCompare(b.name!, 'en', { sensitivity: 'base' })],
  ['fileType', (a, b) => String(a.fileType).localeCompare(String(b.fileType))],
  ['fileSize', (a, b) => a.fileSize! - b.fileSize!],
]);

/** A conversation's list of attachments. */
export const attachments: Area = (api, service) => {
  const { world } = service;

  const rowsOf = ({ messages }: Conversation) =>
    messages.flatMap(message =>
      message.attachments
        .filter(({ fileId }) => fileId)
        .map(attachment => toListed(message, attachment, personById(world, message.senderId))),
    );

  api.get(
    '/Chat/GetChatAttachmentCounts',
    ({ person, query }) => rowsOf(conversationFor(world, person, idIn(query, 'conversationId'))).length,
  );

  api.post('/Chat/GetAttachments', ({ person, body }) => {
    const { conversationId, fileEntryTypes, query, sort, direction, skip, limit } = read(body, {
      conversationId: whole,
      fileEntryTypes: optional(list(oneOf(FileKind))),
      query: optional(text),
      sort: optional(text),
      direction: optional(text),
      skip: optional(whole),
      limit: optional(whole),
    });
    const compare = orders.get(sort) ?? byTime;
    const sign = direction === 'asc' ? 1 : -1;
    return rowsOf(conversationFor(world, person, conversationId))
      .filter(({ fileType }) => !fileEntryTypes?.length || fileEntryTypes.includes(fileType!))
      .filter(({ normalizedName }) => normalizedName!.includes(query?.toUpperCase() ?? ''))
      .sort((a, b) => sign * (compare(a, b) || b.id! - a.id!))
      .slice(skip ?? 0)
      .slice(0, limit || 50);
  });

  api.put('/Chat/CopyAttachmentsToLibrary', ({ person, query, body }) => {
    const conversation = conversationFor(world, person, idIn(query, 'conversationId'));
    const { ids, to } = read(body, { ids: list(whole), to: optional(whole) });
    const place = placeFor(world, person, to);
    const originals = ids
      .map(id => fileById(world, id))
      .map(file => found(file?.conversationId === conversation.id ? file : null, 'This file no longer exists.'));
    for (const { name, type, bytes } of originals) addFile(service, place, { name, type, bytes });
  });
};
