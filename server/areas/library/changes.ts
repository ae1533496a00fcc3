import type { FileActivityType } from '../../../src/files/data/files.enums';
import { nextFileId, storeFile, type NewFile } from '../../data/files';
import { createEntry, entryById, type LibraryEntry } from '../../data/library/entries';
import { whoSees } from '../../data/library/sharing';
import { now } from '../../data/time';
import { refuse } from '../../refusal';
import type { Service } from '../../service';
import type { Place } from './access';

/** Gives an entry the present date, and tells all who see it. The top is no entry. */
export function touch({ world, hub }: Service, id: number | null) {
  const entry = id && entryById(world, id);
  if (!entry) return;
  entry.updateTime = now();
  hub.send(whoSees(world, entry), 'UpdateLibraryItemsModifiedDate', [[entry.id], entry.updateTime]);
}

export function noteActivity(service: Service, entry: LibraryEntry, personId: number, actionType: FileActivityType) {
  entry.activities.push({ personId, actionType, changeDate: now() });
  touch(service, entry.id);
}

export const nameIn = (name: string) => name.trim() || refuse(400, 'A name is needed.');

export const addFolder = (service: Service, place: Place, name: string, taskUid?: string) =>
  add(service, createEntry({ ...place, id: nextFileId(), name: nameIn(name), taskUid }));

export function addFile(service: Service, place: Place, content: NewFile) {
  const file = storeFile(service.world, { ...content, ownerId: place.ownerId, isInLibrary: true });
  return add(service, createEntry({ ...place, id: file.id, name: file.name, file, taskUid: file.uuid }));
}

function add(service: Service, entry: LibraryEntry) {
  service.world.library.push(entry);
  touch(service, entry.directoryId);
  return entry;
}
