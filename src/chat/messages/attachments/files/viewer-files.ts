import { mediaAddress } from '../message-addresses';
import { ChatAttachmentHelper } from '~/chat/data/attachments/chat-attachment.helper';
import { MediaType } from '~/core/enums/chat';
import type { Attachment } from '~/core/models/attachment';
import { isElsewhere } from '~/core/sanitiser/server-address';
import { LightboxFile } from '~/files/data/lightbox-file';

const onPhones = [MediaType.Image, MediaType.Video];
const filterMediaType = Object.values(MediaType).filter(type => type !== MediaType.ImageUri);

/** What the viewer's arrows lead through. Phones leave all but pictures and videos to other apps. */
export function viewerFiles(attachments: readonly Attachment[], isPhoneBuild: boolean) {
  const shown = isPhoneBuild ? onPhones : filterMediaType;
  return attachments.filter(file => shown.includes(file.mediaType) && canBeShown(file)).map(toViewerFile);
}

/** Until then the content is the sender's own copy, or missing. */
export function isOnServer({ content }: Attachment) {
  return /api\/File\//i.test(content);
}

/** Of the files that are still going up only the sender's pictures can be looked at. */
function canBeShown(file: Attachment) {
  return isOnServer(file) || (file.mediaType === MediaType.Image && !!file.content);
}

export function toViewerFile(file: Attachment) {
  return new LightboxFile({
    uuid: file.uuid,
    id: file.id,
    name: file.title,
    extension: file.ext,
    source: ChatAttachmentHelper.getPath(file.uuid),
    videoSource: videoPathOf(file),
    content: harmless(file.content),
    fileType: file.fileType,
    fileMimeType: file.mimeType,
    thumbnailUrl: harmless(file.thumbnailUrl),
  });
}

export function videoPathOf({ uuid, videoSource }: Attachment) {
  return harmless(videoSource) ?? ChatAttachmentHelper.getVideoPath(uuid);
}

/** Only of the server or the device. The server's files keep their short paths, by which phones find their copies. */
export function harmless(source: string | undefined) {
  const address = mediaAddress(source);
  if (!address || isElsewhere(address)) return undefined;
  return /^\/api\/File\//i.test(source!) ? source : address;
}
