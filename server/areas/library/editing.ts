import { parse } from 'node:path';
import { AccessFlag, FileAccessLevel } from '../../../src/core/enums/access';
import { FileActivityType } from '../../../src/files/data/files.enums';
import { removeFiles } from '../../data/files';
import { entriesIn, toEntry, withContents, type LibraryEntry } from '../../data/library/entries';
import { accessTo, pathTo } from '../../data/library/sharing';
import type { Person } from '../../data/people';
import { list, optional, read, record, text, whole } from '../../input';
import { allow, refuse } from '../../refusal';
import type { Area } from '../../service';
import { entryFor, placeFor, type Place } from './access';
import { addFile, addFolder, nameIn, noteActivity, touch } from './changes';

const { Edit, Create, Delete } = AccessFlag;

export const editing: Area = (api, service) => {
  const { world } = service;

  const entriesFor = (person: Person, body: unknown, flag: AccessFlag) =>
    read(body, { ids: list(whole) }).ids.map(id => entryFor(world, person, id, flag));

  function copy(original: LibraryEntry, place: Place, name = original.name): LibraryEntry {
    const { file } = original;
    if (file) return addFile(service, place, { name, type: file.type, bytes: file.bytes });
    const folder = addFolder(service, place, name);
    for (const inner of entriesIn(world, original.id)) copy(inner, { ...place, directoryId: folder.id });
    return folder;
  }

  api.post('/LibraryFile/CreateFolder', ({ person, body }) => {
    const { name, directoryId } = read(body, { name: text, directoryId: optional(whole) });
    return toEntry(world, addFolder(service, placeFor(world, person, directoryId), name), person.id);
  });

  api.post('/LibraryFile/CreateFolders', ({ person, body }) => {
    const wanted = list(record)(body) ? body : refuse(400, 'The request needs a list of folders.');
    const fields = { guid: text, name: text, directoryGuid: optional(text), directoryId: optional(whole) };
    const made = new Map<unknown, LibraryEntry>();
    for (const { guid, name, directoryGuid, directoryId } of wanted.map(folder => read(folder, fields))) {
      const place = placeFor(world, person, made.get(directoryGuid)?.id ?? directoryId);
      made.set(guid, addFolder(service, place, name, guid));
    }
    // Each as it was made: the client counts the inner ones in by itself.
    return [...made.values()].map(folder => ({ ...toEntry(world, folder, person.id), filesCount: 0 }));
  });

  api.put('/LibraryFile/Rename', ({ person, body }) => {
    const { id, name } = read(body, { id: whole, name: text });
    const entry = entryFor(world, person, id, Edit);
    entry.name = nameIn(name);
    if (entry.file) entry.file.name = withExtension(entry.name, parse(entry.file.name).ext);
    noteActivity(service, entry, person.id, FileActivityType.Rename);
    return toEntry(world, entry, person.id);
  });

  /** A copy lies beside its original, or at the person's top when that folder is not theirs to fill. */
  api.put('/LibraryFile/Duplicate', ({ person, body }) =>
    entriesFor(person, body, Create).map(original => {
      const folder = pathTo(world, original).at(-2);
      const isOpen = folder && accessTo(world, folder, person.id) === FileAccessLevel.Delete;
      const place = placeFor(world, person, isOpen ? folder.id : null);
      return toEntry(world, copy(original, place, nameOfCopy(original)), person.id);
    }),
  );

  api.put('/LibraryFile/Move', ({ person, body }) => {
    const { ids, to } = read(body, { ids: list(whole), to: optional(whole) });
    const entries = entriesFor(person, body, Edit);
    const { directoryId } = placeFor(world, person, to, Edit);
    const above = directoryId ? pathTo(world, entryFor(world, person, directoryId)) : [];
    const isOwner = entries.every(({ ownerId }) => ownerId === person.id);
    allow(isOwner, 'Only its owner may move it.');
    if (above.some(folder => entries.includes(folder))) refuse(400, 'A folder can’t be moved into itself.');
    for (const entry of entries) {
      entry.directoryId = directoryId;
      noteActivity(service, entry, person.id, FileActivityType.Move);
    }
    touch(service, directoryId);
    return { ids, to: directoryId };
  });

  api.post('/LibraryFile/Delete', ({ person, body }) => {
    const gone = entriesFor(person, body, Delete).flatMap(entry => withContents(world, entry));
    const ids = new Set(gone.map(({ id }) => id));
    world.library = world.library.filter(({ id }) => !ids.has(id));
    removeFiles(world, file => !!file.isInLibrary && ids.has(file.id));
  });
};

const withExtension = (name: string, extension: string) =>
  name.toLowerCase().endsWith(extension.toLowerCase()) ? name : name + extension;

function nameOfCopy({ name, file }: LibraryEntry) {
  if (!file) return `${name} (copy)`;
  const { name: stem, ext } = parse(file.name);
  return `${stem} (copy)${ext}`;
}
