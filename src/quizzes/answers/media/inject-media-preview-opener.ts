import { inject } from '@angular/core';
import { FileKind } from '~/core/enums/files';
import { FileService } from '~/core/images/file.service';
import { injectFilePreviewOpener } from '~/files/preview/data/inject-file-preview-opener';
import type { FilePreviewData } from '~/files/preview/data/file-preview-data';
import { FileViewer } from '~/native/file-viewer';

/**
 * Returns a function that opens a picture or video of a quiz in full size. The calling component must import
 * `FilePreviewModule`.
 */
export function injectMediaPreviewOpener() {
  const preview = injectFilePreviewOpener();
  const viewer = inject(FileViewer);
  const files = inject(FileService);
  return (file: Pick<FilePreviewData['file'], 'id' | 'source' | 'videoSource'>) => {
    const fileType = file.videoSource ? FileKind.Video : FileKind.Image;
    if (file.videoSource && viewer.opensVideosOnDevice) {
      files.openFileMobile(file.videoSource, 'video/mp4').catch(() => undefined);
    } else preview({ file: { ...file, fileType }, hideToolbar: true });
  };
}
