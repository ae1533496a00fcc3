import { AttachmentFileTypeHelper } from '../attachments/attachment-file-type.helper';
import type { MessageProcessingData } from './message-processing-context';
import { MediaType, SendStatus, VideoStatus } from '~/core/enums/chat';
import { AttachedFile } from '~/core/models/attached-file';
import { Attachment } from '~/core/models/attachment';
import type { ChatMessage } from '~/core/models/chat-message';

/** One address for each file, by its uuid: a picture does not load anew when the server's copy replaces the echo. */
const localAddresses = new Map<string, string>();
/** A viewer or a player may have been opened on the address just before, and downloads from there, too. */
const lastUseMs = 600_000;

/** What this client is still uploading shows from the local file. */
export function getAttachments(
  { files }: Pick<MessageProcessingData, 'files'>,
  { attachments }: ChatMessage,
  alwaysLocalUrl = false,
) {
  if (!files?.length || !attachments?.length) return attachments;
  return attachments.map(attachment => {
    const record = attachment.content ? undefined : files.find(({ uuid }) => uuid === attachment.uuid);
    if (!record) return attachment;
    if (record.attachment) return new Attachment({ ...record.attachment, titleColored: attachment.titleColored });
    const failure = record.status === SendStatus.Error && { status: record.status, percents: 0 };
    return new Attachment({ ...attachment, ...failure, content: localContent(record, alwaysLocalUrl) });
  });
}

export function getOutgoingAttachments({ id, attachedFiles }: ChatMessage) {
  return (attachedFiles ?? []).map(file => {
    const { name, type, mediaType, notes, uuid, size, width, height } = file;
    return new Attachment({
      messageId: id,
      title: name,
      content: localContent(file),
      mimeType: type,
      mediaType,
      fileType: AttachmentFileTypeHelper.getFileTypeByContentType(type),
      notes,
      uuid,
      size,
      width,
      height,
      videoStatus: mediaType === MediaType.Video ? VideoStatus.Uploading : null,
    });
  });
}

export function extractAttachedFilesFromAttachments(attachments?: readonly Attachment[] | null) {
  return (attachments ?? []).map(
    ({ title, mimeType, mediaType, notes, uuid, size, width, height, status }) =>
      new AttachedFile({ name: title, type: mimeType, mediaType, notes, uuid, size, width, height, status }),
  );
}

/** Frees the local files of those attachments that the server now shows itself. */
export function releaseUploadedFiles(messages: readonly ChatMessage[]) {
  if (!localAddresses.size) return;
  for (const { uuid, content } of messages.flatMap(({ attachments }) => attachments ?? [])) {
    const address = localAddresses.get(uuid);
    if (!address || !content || content === address) continue;
    localAddresses.delete(uuid);
    setTimeout(() => URL.revokeObjectURL(address), lastUseMs);
  }
}

function localContent({ uuid, tempPath, file }: AttachedFile, alwaysLocalUrl = false) {
  if (tempPath && !alwaysLocalUrl) return tempPath;
  // A record that the server has sent back holds no bytes.
  if (!(file instanceof Blob)) return tempPath;
  if (!localAddresses.has(uuid)) localAddresses.set(uuid, URL.createObjectURL(file));
  return localAddresses.get(uuid);
}
