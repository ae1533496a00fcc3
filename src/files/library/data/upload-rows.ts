import type { UploadFileStatus } from './upload-file-status';
import { UploadStatus } from '~/files/data/files.enums';
import type { UploadingFile } from '~/files/data/uploading-file';

export type RowChange = Partial<Pick<UploadFileStatus, 'status' | 'uploadedParts' | 'totalParts'>>;

export function queuedRow({ file, fileGuid, directoryGuid }: UploadingFile): UploadFileStatus {
  return {
    fileGuid,
    folderGuid: directoryGuid ?? null,
    fileName: file.name,
    status: UploadStatus.Queue,
    uploadedParts: 0,
    totalParts: 0,
    uploadingPercentage: 0,
  };
}

/** A count of 0 keeps the row's own, so that a retry doesn't flash back to nothing. */
export function changedRow(row: UploadFileStatus, change: RowChange): UploadFileStatus {
  const uploadedParts = change.uploadedParts || row.uploadedParts;
  const totalParts = change.totalParts || row.totalParts;
  const uploadingPercentage = totalParts ? (uploadedParts / totalParts) * 100 : 0;
  return { ...row, status: change.status ?? row.status, uploadedParts, totalParts, uploadingPercentage };
}

/** The file is still meant to arrive. */
export function isUnfinished({ status }: UploadFileStatus) {
  return status === UploadStatus.Queue || status === UploadStatus.Progress || status === UploadStatus.Processing;
}
