import { extname } from 'node:path';
import { VideoStatus } from '../../../src/core/enums/chat';
import { FileKind } from '../../../src/core/enums/files';
import type { FileEntry } from '../../../src/files/data/file-entry';
import { FileEntryStatus, type FileActivityType } from '../../../src/files/data/files.enums';
import type { Wire } from '../../wire';
import { kindOf } from '../file-kinds';
import { sourceOf, type StoredFile } from '../files';
import { now } from '../time';
import { personById, type World } from '../world';
import { accessTo, audienceOf, nobody, pathTo, type Audience } from './sharing';

/** A folder of a team's library, or a file in it. A file's entry has the id of its bytes. */
export interface LibraryEntry {
  id: number;
  programId: number;
  ownerId: number;
  directoryId: number | null;
  name: string;
  /** A folder has none. */
  file?: StoredFile;
  editors: Audience;
  viewers: Audience;
  sharedById?: number;
  /** Who has withdrawn from it, although a group or a folder would still give it to them. */
  withdrawnIds: number[];
  tags: { id: number; assigneeId: number; name: string }[];
  activities: { personId: number; actionType: FileActivityType; changeDate: number }[];
  /** When each person last opened it, in milliseconds. */
  openedAt: Record<number, number>;
  taskUid?: string;
  createTime: number;
  updateTime: number;
}

export type NewEntry = Partial<LibraryEntry> & Pick<LibraryEntry, 'id' | 'programId' | 'ownerId' | 'name'>;

export const createEntry = (details: NewEntry): LibraryEntry => ({
  directoryId: null,
  editors: nobody(),
  viewers: nobody(),
  withdrawnIds: [],
  tags: [],
  activities: [],
  openedAt: {},
  createTime: now(),
  updateTime: details.createTime ?? now(),
  ...details,
});

export const entryById = (world: World, id: number) => world.library.find(entry => entry.id === id);

export const entriesIn = (world: World, folderId: number) =>
  world.library.filter(({ directoryId }) => directoryId === folderId);

export const withContents = (world: World, entry: LibraryEntry): LibraryEntry[] =>
  entry.file ? [entry] : [entry, ...entriesIn(world, entry.id).flatMap(inner => withContents(world, inner))];

export const kindOfEntry = ({ file }: LibraryEntry) => (file ? kindOf(file.type).fileType : FileKind.Directory);

export function toVideoState({ id, type, questionsUntilReady }: StoredFile): Wire<FileEntry> {
  if (!type.startsWith('video/')) return {};
  if (questionsUntilReady) return { videoStatus: VideoStatus.Processing };
  return {
    videoStatus: VideoStatus.Ready,
    videoSource: `/api/File/Preview/Video/${id}`,
    posterSource: `/api/File/Preview/Video/Thumbnail/${id}`,
  };
}

export function toEntry(world: World, entry: LibraryEntry, personId: number): Wire<FileEntry> {
  const { id, name, file } = entry;
  const owner = personById(world, entry.ownerId)!;
  const above = pathTo(world, entry).slice(0, -1);
  const { personIds, groupIds } = audienceOf(entry);
  return {
    id,
    name,
    normalizedName: name.toUpperCase(),
    fileType: kindOfEntry(entry),
    fileMimeType: file?.type,
    fileExtension: file && extname(file.name).toLowerCase(),
    fileSize: file?.bytes.length ?? 0,
    source: file && sourceOf(file),
    filesCount: file ? undefined : entriesIn(world, id).length,
    accessLevel: accessTo(world, entry, personId),
    directoryId: entry.directoryId,
    path: `.${above.map(folder => `${folder.id}.`).join('')}`,
    programId: entry.programId,
    isFileOwner: owner.id === personId,
    personId: owner.id,
    personFirstName: owner.firstName,
    personLastName: owner.lastName,
    personPhoto: owner.photo,
    sharedByPersonId: entry.sharedById,
    isShared: personIds.length + groupIds.length > 0,
    sharedPersonIds: personIds,
    sharedGroupIds: groupIds,
    tags: entry.tags,
    status: FileEntryStatus.Active,
    taskUid: entry.taskUid,
    createTime: entry.createTime,
    updateTime: entry.updateTime,
    ...(file && toVideoState(file)),
  };
}
