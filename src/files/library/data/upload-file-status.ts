import type { UploadStatus } from '~/files/data/files.enums';

/** One row of the progress panel. */
export interface UploadFileStatus {
  fileGuid: string;
  /** Names the file's folder, if that was created for the upload. */
  folderGuid: string | null;
  fileName: string;
  status: UploadStatus;
  /** Those sent before the one in flight. */
  uploadedParts: number;
  totalParts: number;
  uploadingPercentage: number;
}

export interface UploadStatusSummary {
  failedCount: number;
  uploadedCount: number;
  /** All rows, the finished ones too. */
  uploadingCount: number;
}
