import { ChatAttachmentHelper } from '~/chat/data/attachments/chat-attachment.helper';
import { AttachedFile } from '~/core/models/attached-file';

/** A picture of the wall's uploads as it goes out: upright and measured, under the uuid that its text names. */
export async function readyForUpload({ file, uuid }: AttachedFile) {
  return new AttachedFile({ ...(await ChatAttachmentHelper.convertFile(file as File)), uuid });
}
