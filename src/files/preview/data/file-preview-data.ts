import type { FileEntry } from '~/files/data/file-entry';

type PreviewField = 'id' | 'name' | 'fileExtension' | 'fileMimeType' | 'fileType' | 'source' | 'videoSource';

export interface FilePreviewData {
  file: Partial<Pick<FileEntry, PreviewField>>;
  hideToolbar?: boolean;
  hideClose?: boolean;
}
