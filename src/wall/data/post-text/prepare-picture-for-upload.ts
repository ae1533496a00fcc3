import { ChatAttachmentHelper } from '~/chat/data/attachments/chat-attachment.helper';
import { AttachedFile } from '~/core/models/attached-file';

/** Rotates and measures a picture for its upload. Keeps the uuid, because the text of the post refers to it. */
export async function preparePictureForUpload({ file, uuid }: AttachedFile) {
  const preparedPicture = await ChatAttachmentHelper.convertFile(file as File);
  return new AttachedFile({ ...preparedPicture, uuid });
}
