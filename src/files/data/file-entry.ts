import type { EntryTag } from './entry-tag';
import type { FileEntryStatus } from './files.enums';
import { FileAccessLevel } from '~/core/enums/access';
import type { VideoStatus } from '~/core/enums/chat';
import { FileKind } from '~/core/enums/files';
import { BaseTimedEntity } from '~/core/models/base-timed-entity';
import { FileEntryOptions } from '~/core/models/file-entry-options';

/** A file or a folder of the library. */
export class FileEntry extends BaseTimedEntity {
  name!: string;
  /** The name in capitals, to sort by. */
  normalizedName?: string;
  fileType!: FileKind;
  fileMimeType?: string;
  /** With its dot. */
  fileExtension?: string;
  /** Bytes. */
  fileSize?: number;
  /** Path of the content on the server. */
  source!: string;
  accessLevel!: FileAccessLevel;
  /** The folder around it: null at the top, and 0 for a folder that can be neither moved nor deleted. */
  directoryId!: number | null;
  /** The ids of the folders above it, each between dots: ".3.12." */
  path?: string;
  isFileOwner?: boolean;
  /** The owner. */
  personId?: number;
  personFirstName?: string;
  personLastName?: string;
  personPhoto?: string;
  programId?: number;
  sharedByPersonId?: number;
  isShared?: boolean;
  sharedPersonIds?: number[];
  sharedGroupIds?: number[];
  tags?: EntryTag[];
  status?: FileEntryStatus;
  /** Unix seconds. */
  createTime?: number;
  videoStatus?: VideoStatus | null;
  videoSource?: string;
  posterSource?: string;
  content?: string;
  previewUrl?: string;
  downloadUrl?: string;
  thumbnailUrl?: string;
  /** How many files a folder holds. */
  filesCount?: number;
  /** Guid of the upload that made it. */
  taskUid?: string;
  options!: FileEntryOptions;

  constructor(record?: Partial<FileEntry>) {
    super(record);
    this.setFilePermissions();
  }

  private setFilePermissions() {
    this.options = FileEntryOptions.allowing('info', 'download', ...this.ownOperations());
  }

  private ownOperations(): (keyof FileEntryOptions)[] {
    if (this.accessLevel !== FileAccessLevel.Delete) return ['unshare'];
    const isFixed = this.fileType === FileKind.Directory && this.directoryId === 0;
    if (isFixed) return ['duplicate', 'share', 'rename', 'unshare'];
    return ['duplicate', 'share', 'rename', 'delete', ...(this.isFileOwner ? (['move'] as const) : [])];
  }
}
