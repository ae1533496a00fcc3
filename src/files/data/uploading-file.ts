/** 2 GiB. */
export const MAX_UPLOAD_FILE_SIZE = 2 ** 31;

/** A file that waits for its turn to go up. */
export class UploadingFile {
  retries = 0;
  needCreateRecent = false;
  file!: File;
  /** All parts of the file carry it. */
  fileGuid!: string;
  directoryId?: number | null;
  /** Names its folder while that is still to be created. */
  directoryGuid?: string | null;

  constructor(record?: Partial<UploadingFile>) {
    Object.assign(this, record);
  }
}
