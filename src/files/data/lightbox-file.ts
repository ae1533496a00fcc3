import type { FileKind } from '~/core/enums/files';

/** A file as the viewer shows it. */
export class LightboxFile {
  /** Of a library file or of a message's attachment. */
  id!: number;
  /** Only attachments have one, and are fetched by it. */
  uuid?: string;
  name!: string;
  extension?: string;
  /** Path on the server. */
  source!: string;
  videoSource?: string;
  /** A local address that stands in while the file is on its way up. */
  content?: string;
  fileType!: FileKind;
  fileMimeType?: string;
  /** Date and size find a new file its place in a sorted list. */
  updateTime?: number;
  fileSize?: number;
  thumbnailUrl?: string;
  previewUrl?: string;
  downloadUrl?: string;

  constructor(record?: Partial<LightboxFile>) {
    Object.assign(this, record);
  }
}
