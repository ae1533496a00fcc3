import { FileAccessLevel } from '~/core/enums/access';
import { FileKind } from '~/core/enums/files';
import { FileEntryOptions } from '~/core/models/file-entry-options';
import type { FileEntry } from '~/files/data/file-entry';
import { FileManagerMode } from '~/files/data/files.enums';
import type { FileViewer } from '~/native/file-viewer';

/** What the person's role allows in the library. */
export interface LibraryRights {
  canCreate: boolean;
  canDelete: boolean;
}

type Device = Pick<FileViewer, 'opensFilesOnDevice' | 'opensVideosOnDevice'>;

const { Audio, Diagram, Document, Image, Pdf, Presentation, Spreadsheet, Video } = FileKind;
const previewMediaTypes = [Audio, Image, Video, Pdf, Presentation, Document, Spreadsheet, Diagram];

/** Among one's own files, and the recent ones. */
export function ownPermissions({ canCreate, canDelete }: LibraryRights) {
  return allowing({ create: canCreate, duplicate: canCreate, delete: canDelete, move: true, info: true });
}

/** The shared root has no level. */
export function sharedPermissions({ canCreate, canDelete }: LibraryRights, folderLevel?: FileAccessLevel) {
  const isManaged = folderLevel === FileAccessLevel.Delete;
  return allowing(isManaged ? { create: canCreate, delete: canDelete } : { unshare: canDelete });
}

/** The segments, below the library's path, that open a folder. Null is the person's own top, 0 the shared one. */
export function folderPath(id: number | null, mode: FileManagerMode, topId: number | null, isOwn?: boolean) {
  if (id === 0) return ['shared', 'root'];
  const isShared = mode === FileManagerMode.recent ? !isOwn : mode === FileManagerMode.shared;
  return id && isShared ? ['shared', id, topId ?? id] : ['my', id ?? 'root'];
}

/** Recent entries come from anywhere, and have a present folder only when it is the same for all. */
export function moveStart(chosen: readonly FileEntry[], openFolderId: number | null, isRecent: boolean) {
  const folderIds = new Set(chosen.map(({ directoryId }) => directoryId));
  const isScattered = isRecent && folderIds.size > 1;
  const itemId = isRecent && !isScattered ? chosen[0]?.directoryId : openFolderId;
  return { itemId, forbidCurrentItem: !isScattered, openInRoot: isRecent };
}

/** A folder takes neither itself nor one that it lies in, and nothing from those who may only look into it. */
export function takesDrop({ id, path, accessLevel }: FileEntry, draggedIds: readonly number[]) {
  const isItselfDragged = draggedIds.some(dragged => dragged === id || path?.includes(`.${dragged}.`));
  return accessLevel === FileAccessLevel.Delete && !isItselfDragged;
}

export function shouldOpenNativePreview(kind: FileKind, device: Device) {
  return kind === Video ? device.opensVideosOnDevice : kind !== Image && device.opensFilesOnDevice;
}

export function shouldOpenLightboxPreview(kind: FileKind) {
  return previewMediaTypes.includes(kind);
}

function allowing(wanted: Partial<Record<keyof FileEntryOptions, boolean>>) {
  const operations = Object.keys(wanted) as (keyof FileEntryOptions)[];
  return FileEntryOptions.allowing(...operations.filter(operation => wanted[operation]));
}
