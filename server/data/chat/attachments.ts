import { extname } from 'node:path';
import { SendStatus, VideoStatus } from '../../../src/core/enums/chat';
import { FileKind } from '../../../src/core/enums/files';
import type { Attachment as AttachmentModel } from '../../../src/core/models/attachment';
import type { ConversationAttachment } from '../../../src/core/models/conversation-attachment';
import type { Wire } from '../../wire';
import { kindOf } from '../file-kinds';
import type { StoredFile } from '../files';
import type { Person } from '../people';
import type { Message } from './messages';

/** A file that a message names. Its bytes may come before the message, or after it. */
export interface Attachment {
  id: number;
  uuid: string;
  title: string;
  mimeType: string;
  size: number;
  width?: number | null;
  height?: number | null;
  notes?: string | null;
  /** Absent until it is uploaded. */
  fileId?: number;
  updateTime: number;
}

let lastId = 0;

export const createAttachment = (details: Omit<Attachment, 'id'>): Attachment => ({ ...details, id: ++lastId });

/** From now on only the conversation's members get the file. */
export function bindFile(attachment: Attachment, file: StoredFile, conversationId: number) {
  attachment.fileId = file.id;
  attachment.size = file.bytes.length;
  file.conversationId = conversationId;
}

function describe({ uuid, title, mimeType, fileId }: Attachment) {
  const { fileType, mediaType } = kindOf(mimeType);
  const isVideo = fileType === FileKind.Video;
  const isPlayable = isVideo && !!fileId;
  return {
    fileType,
    mediaType,
    extension: extname(title).slice(1).toLowerCase(),
    source: `/api/File/Chat/${uuid}`,
    videoSource: isPlayable ? `/api/File/Chat/Video/${uuid}` : null,
    posterSource: isPlayable ? `/api/File/Chat/Video/Thumbnail/${uuid}` : null,
    videoStatus: isPlayable ? VideoStatus.Ready : isVideo ? VideoStatus.Uploading : null,
  };
}

export function toAttachment(message: Message, attachment: Attachment): Wire<AttachmentModel> {
  const { id, uuid, title, mimeType, size, width, height, notes, fileId, updateTime } = attachment;
  const { fileType, mediaType, extension, source, videoSource, posterSource, videoStatus } = describe(attachment);
  return {
    id,
    uuid,
    messageId: message.id,
    fileSystemEntryId: fileId,
    title,
    ext: extension,
    mimeType,
    mediaType,
    fileType,
    size,
    width,
    height,
    notes,
    status: fileId ? SendStatus.Sent : SendStatus.NotSent,
    content: fileId ? source : null,
    videoSource,
    posterSource,
    videoStatus,
    updateTime,
  };
}

/** A row of the conversation's list of attachments. */
export function toListed(message: Message, attachment: Attachment, sender?: Person): Wire<ConversationAttachment> {
  const { fileType, extension, source, videoSource, posterSource, videoStatus } = describe(attachment);
  return {
    id: attachment.fileId,
    attachmentUuid: attachment.uuid,
    messageUuid: message.uuid,
    name: attachment.title,
    normalizedName: attachment.title.toUpperCase(),
    fileExtension: extension,
    fileMimeType: attachment.mimeType,
    fileType,
    fileSize: attachment.size,
    fileStatus: SendStatus.Sent,
    isSystem: true,
    source,
    videoSource,
    posterSource,
    videoStatus,
    personId: message.senderId,
    personFirstName: sender?.firstName,
    personLastName: sender?.lastName,
    personPhoto: sender?.photo,
    createTime: message.createTime,
    updateTime: attachment.updateTime,
  };
}
