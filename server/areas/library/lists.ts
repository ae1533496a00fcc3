import { FileAccessLevel } from '../../../src/core/enums/access';
import { FileKind } from '../../../src/core/enums/files';
import { isFound } from '../../../src/core/helpers/name-search';
import type { NamedEntity } from '../../../src/core/models/named-entity';
import type { EntryCreateAccess } from '../../../src/files/data/library-file-api.service';
import {
  entriesIn,
  entryById,
  kindOfEntry,
  toEntry,
  toVideoState,
  type LibraryEntry,
} from '../../data/library/entries';
import { accessTo, isSharedAtTop, pathTo } from '../../data/library/sharing';
import { fileById } from '../../data/files';
import type { Person } from '../../data/people';
import { idIn, list, oneOf, optional, read, text, whole } from '../../input';
import { found } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { checkReader } from '../files';
import { entryFor, folderFor, teamFor } from './access';

const compareNames = new Intl.Collator('en', { sensitivity: 'base' }).compare;
const byName = (a: LibraryEntry, b: LibraryEntry) => compareNames(a.name, b.name);

const orders = new Map<unknown, typeof byName>([
  ['updateTime', (a, b) => a.updateTime - b.updateTime],
  ['fileType', (a, b) => kindOfEntry(a) - kindOfEntry(b)],
  ['fileSize', (a, b) => a.file!.bytes.length - b.file!.bytes.length],
]);

const isFile = ({ file }: LibraryEntry) => !!file;
const isFolder = ({ file }: LibraryEntry) => !file;
const toCrumb = ({ id, name }: LibraryEntry): Wire<NamedEntity> => ({ id, name });

const isFoundBy = ({ name, tags }: LibraryEntry, query?: string | null) =>
  isFound(query, name, ...tags.map(tag => tag.name));

/** At the top the client writes "null" or "undefined". */
const folderIdIn = (params: unknown) => Number((params as { id: string }).id) || null;

export const lists: Area = (api, { world }) => {
  const toEntries = (person: Person, entries: LibraryEntry[]) => entries.map(entry => toEntry(world, entry, person.id));

  function ofTeam(person: Person) {
    const programId = teamFor(world, person);
    return world.library.filter(entry => entry.programId === programId);
  }

  function listed(person: Person, folderId: number | null | undefined, isShared: boolean) {
    if (folderId) {
      const { id } = folderFor(world, person, folderId);
      return entriesIn(world, id).filter(({ withdrawnIds }) => !withdrawnIds.includes(person.id));
    }
    return ofTeam(person).filter(entry =>
      isShared ? isSharedAtTop(world, entry, person.id) : entry.ownerId === person.id && !entry.directoryId,
    );
  }

  for (const view of ['', 'Shared']) {
    const inFolder = (person: Person, folderId?: number | null) => listed(person, folderId, !!view);

    api.post(`/LibraryFileList/${view}Files`, ({ person, body }) => {
      const { folderId, query, fileEntryTypes, sort, direction, skip, limit } = read(body, {
        folderId: optional(whole),
        query: optional(text),
        fileEntryTypes: optional(list(oneOf(FileKind))),
        sort: optional(text),
        direction: optional(text),
        skip: optional(whole),
        limit: optional(whole),
      });
      const compare = orders.get(sort) ?? byName;
      const sign = direction === 'desc' ? -1 : 1;
      const page = inFolder(person, folderId)
        .filter(entry => isFile(entry) && isFoundBy(entry, query))
        .filter(entry => !fileEntryTypes?.length || fileEntryTypes.includes(kindOfEntry(entry)))
        .sort((a, b) => sign * compare(a, b) || a.id - b.id)
        .slice(skip ?? 0)
        .slice(0, limit || 50);
      return toEntries(person, page);
    });

    api.get(`/LibraryFileList/${view}Folders/:id`, ({ person, params }) =>
      toEntries(person, inFolder(person, folderIdIn(params)).filter(isFolder)),
    );

    api.get(
      `/LibraryFileList/${view}FilesCount/:id`,
      ({ person, params }) => inFolder(person, folderIdIn(params)).filter(isFile).length,
    );
  }

  api.get('/LibraryFileList/SharedWithMeCount', ({ person }) => listed(person, null, true).length);

  api.get('/LibraryFileList/AllFolders', ({ person }) =>
    toEntries(
      person,
      ofTeam(person).filter(entry => isFolder(entry) && pathTo(world, entry)[0].ownerId === person.id),
    ),
  );

  const crumbsTo = (person: Person, folderId: number) =>
    pathTo(world, folderFor(world, person, folderId))
      .filter(folder => accessTo(world, folder, person.id))
      .map(toCrumb);

  api.get('/LibraryFileList/Breadcrumbs/:id', ({ person, params }) => crumbsTo(person, idIn(params)));
  api.get('/LibraryFileList/SharedBreadcrumbs', ({ person, query }) => crumbsTo(person, idIn(query, 'folderId')));

  api.get('/LibraryFile/GetFile/:id', ({ person, params }) =>
    toEntry(world, entryFor(world, person, idIn(params)), person.id),
  );

  api.get('/LibraryFile/GetCreateAccess/:id', ({ person, params }): EntryCreateAccess | undefined => {
    const accessLevel = accessTo(world, folderFor(world, person, idIn(params)), person.id);
    return accessLevel === FileAccessLevel.Delete ? { accessLevel } : undefined;
  });

  api.get('/LibraryFileEntry/GetVideoStatus/:id', ({ person, params }) => {
    const file = found(fileById(world, idIn(params)), 'This video no longer exists.');
    checkReader(world, person, file);
    if (file.questionsUntilReady) file.questionsUntilReady--;
    return toVideoState(file);
  });

  const recentOf = (person: Person) =>
    ofTeam(person)
      .filter(entry => entry.openedAt[person.id] && accessTo(world, entry, person.id))
      .sort((a, b) => b.openedAt[person.id] - a.openedAt[person.id]);

  api.get('/RecentFile/Files', ({ person }) => toEntries(person, recentOf(person).filter(isFile).slice(0, 12)));
  api.get('/RecentFile/Folders', ({ person }) => toEntries(person, recentOf(person).filter(isFolder).slice(0, 8)));

  /** An archive of a conversation's attachments names those too; they are passed over. */
  api.post('/RecentFile/Save', ({ person, body }) => {
    const ids = read(body, { ids: list(whole) }).ids.filter(id => entryById(world, id));
    for (const entry of ids.map(id => entryFor(world, person, id))) entry.openedAt[person.id] = Date.now();
    return ids;
  });

  api.post('/RecentFile/GetRecentFilesByIds', ({ person, body }) => {
    const { ids } = read(body, { ids: list(whole) });
    const wanted = recentOf(person).filter(({ id }) => ids.includes(id));
    return toEntries(person, wanted);
  });
};
