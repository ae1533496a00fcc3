import { Selector } from '@ngxs/store';
import { LibraryUploadState } from './library-upload.state';
import type { UploadFileStatus, UploadStatusSummary } from './upload-file-status';
import { UploadStatus } from '~/files/data/files.enums';

export class LibraryUploadSelectors {
  @Selector([LibraryUploadState.fileStatuses])
  static hasUpload(rows: UploadFileStatus[]) {
    return rows.length > 0;
  }

  @Selector([LibraryUploadState.fileStatuses])
  static uploadStatus(rows: UploadFileStatus[]): UploadStatusSummary {
    const count = (status: UploadStatus) => rows.filter(row => row.status === status).length;
    return {
      failedCount: count(UploadStatus.Error),
      uploadedCount: count(UploadStatus.Complete),
      uploadingCount: rows.length,
    };
  }
}
