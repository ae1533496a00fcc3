import type { MediaType, SendStatus } from '~/core/enums/chat';
import { Attachment } from './attachment';

/** A file on its way to the server. */
export class AttachedFile {
  file?: Blob;
  name!: string;
  /** MIME type. */
  type!: string;
  fileExtension?: string;
  mediaType?: MediaType;
  uuid!: string;
  status?: SendStatus;
  size!: number;
  percents?: number;
  notes?: string;
  width?: number;
  height?: number;
  path?: string;
  /** Path of the copy on a phone. */
  tempPath?: string;
  directoryId?: number | null;
  /** Where the part in `file` begins in the whole file. */
  bytesOffset?: number;
  isSystem?: boolean;
  isFree?: boolean;
  storedAsSystem?: boolean;
  needCreateRecent?: boolean;
  /** Uuid of the draft that it belongs to. */
  muid?: string;
  attachment?: Attachment;

  constructor(record?: Partial<AttachedFile>) {
    Object.assign(this, record);
    if (record?.attachment) this.attachment = new Attachment(record.attachment);
  }
}
