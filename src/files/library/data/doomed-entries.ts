import { FileKind } from '~/core/enums/files';
import type { FileEntry } from '~/files/data/file-entry';
import type { DoomedEntries } from '~/shared/directories/confirm-deletion';

export function doomedEntries(entries: readonly FileEntry[]): DoomedEntries {
  const isFolder = ({ fileType }: FileEntry) => fileType === FileKind.Directory;
  return { folders: entries.filter(isFolder), items: entries.filter(entry => !isFolder(entry)) };
}
