import { FileAccessLevel } from '~/core/enums/access';
import { FileKind } from '~/core/enums/files';
import { BaseTimedEntity } from '~/core/models/base-timed-entity';
import { FileEntryOptions } from '~/core/models/file-entry-options';

/** A file or a folder of the library. */
export class FileEntry extends BaseTimedEntity {
  name!: string;
  fileType!: FileKind;
  /** With its dot. */
  fileExtension?: string;
  accessLevel!: FileAccessLevel;
  /** The folder around it; 0 at the top. */
  directoryId!: number;
  isFileOwner?: boolean;
  programId?: number;
  sharedByPersonId?: number;
  isShared?: boolean;
  sharedPersonIds?: number[];
  sharedGroupIds?: number[];
  /** Unix seconds. */
  createTime?: number;
  /** How many files a folder holds. */
  filesCount?: number;
  readonly options: FileEntryOptions;

  constructor(record?: Partial<FileEntry>) {
    super(record);
    this.options = FileEntryOptions.allowing('info', 'download', ...this.ownOperations());
  }

  private ownOperations(): (keyof FileEntryOptions)[] {
    if (this.accessLevel !== FileAccessLevel.Delete) return ['unshare'];
    const isFixed = this.fileType === FileKind.Directory && !this.directoryId;
    if (isFixed) return ['duplicate', 'share', 'rename', 'unshare'];
    return ['duplicate', 'share', 'rename', 'delete', ...(this.isFileOwner ? (['move'] as const) : [])];
  }
}
