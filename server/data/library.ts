import type { FileEntry } from '../../src/files/data/file-entry';
import type { Wire } from '../wire';
import type { StoredFile } from './files';
import { northHarbour } from './teams';
import { nextId, type World } from './world';

/** A folder of a team's library, or a file in it. */
export interface LibraryEntry {
  id: number;
  programId: number;
  directoryId: number | null;
  name: string;
  /** A folder has none. */
  fileId?: number;
}

export const createLibrary = (): LibraryEntry[] => [
  { id: 1, programId: northHarbour, directoryId: null, name: 'Training' },
  { id: 2, programId: northHarbour, directoryId: 1, name: 'Goalkeepers' },
  { id: 3, programId: northHarbour, directoryId: null, name: 'Matches' },
  { id: 4, programId: northHarbour, directoryId: null, name: 'Photos' },
];

export const libraryFoldersOf = (world: World, programId: number | null) =>
  world.library.filter(entry => entry.programId === programId && !entry.fileId);

export function addLibraryFile(world: World, programId: number, directoryId: number | null, file: StoredFile) {
  world.library.push({ id: nextId(world.library), programId, directoryId, name: file.name, fileId: file.id });
}

export const toLibraryFolder = ({ id, name, directoryId }: LibraryEntry): Wire<FileEntry> => ({
  id,
  name,
  directoryId,
});
