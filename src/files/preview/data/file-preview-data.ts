import type { FileEntry } from '~/files/data/file-entry';

type Shown = 'id' | 'name' | 'fileExtension' | 'fileMimeType' | 'fileType' | 'source' | 'videoSource';

export interface FilePreviewData {
  file: Partial<Pick<FileEntry, Shown>>;
  hideToolbar?: boolean;
  hideClose?: boolean;
}
