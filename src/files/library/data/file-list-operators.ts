import { type Order, sort, upsert } from './entity-list-operators';
import type { LibraryFilter } from './library.token';
import { isFound } from '~/core/helpers/name-search';
import { FileEntryOptions } from '~/core/models/file-entry-options';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';
import type { EntryTag } from '~/files/data/entry-tag';
import { FileEntry } from '~/files/data/file-entry';
import { FileEntryStatus } from '~/files/data/files.enums';

export type ListOperator = (list: readonly FileEntry[]) => FileEntry[];
type Filter = Pick<LibraryFilter, 'query' | 'fileEntryTypes' | 'defaultFileEntryTypes'>;

export function rename({ id, name }: Pick<FileEntry, 'id' | 'name'>) {
  return change([id], () => ({ name: name ?? '', normalizedName: (name ?? '').toUpperCase() }));
}

export function setVideoStatus(id: number, video: Pick<FileEntry, 'videoStatus' | 'videoSource' | 'posterSource'>) {
  const { videoStatus, videoSource, posterSource } = video;
  return change([id], () => ({ videoStatus, videoSource, posterSource }));
}

export function markDeleted(ids: number[]) {
  return change(ids, () => ({ status: FileEntryStatus.Deleted }));
}

export function markActive(ids: number[]) {
  return change(ids, () => ({ status: FileEntryStatus.Active }));
}

export function setSharing({ id, viewAccess, editAccess }: LibraryFileSharing) {
  const sharedGroupIds = [viewAccess, editAccess].flatMap(({ groupIds }) => groupIds ?? []);
  const sharedPersonIds = [viewAccess, editAccess].flatMap(({ personIds }) => personIds ?? []);
  const isShared = sharedGroupIds.length + sharedPersonIds.length > 0;
  return change([id], () => ({ sharedGroupIds, sharedPersonIds, isShared }));
}

export function setModified(ids: number[], updateTime: number) {
  return change(ids, () => ({ updateTime }));
}

export function setDirectory(ids: number[], directoryId: number | null) {
  return change(ids, () => ({ directoryId }));
}

export function addTag(entryId: number, tag: EntryTag) {
  return change([entryId], ({ tags }) => ({ tags: upsert([tag])(tags ?? []) }));
}

export function removeTag(entryId: number, tagId: number) {
  return change([entryId], ({ tags }) => ({ tags: tags?.filter(({ id }) => id !== tagId) }));
}

export function countUp(folderId: number | null, by = 1) {
  return change([folderId], ({ filesCount }) => ({ filesCount: (filesCount ?? 0) + by }));
}

export function countUpByChildren(children: FileEntry[]) {
  return countChildren(children, 1);
}

export function countDownByChildren(children: FileEntry[]) {
  return countChildren(children, -1);
}

/** Lists those of a new tree that lie in the open folder, and counts the others into their parents. */
export function addCreatedFolders(created: FileEntry[], openFolderId: number | null): ListOperator {
  const here = created.filter(({ directoryId }) => (directoryId ?? null) === openFolderId);
  return list => countUpByChildren(created)(upsert(here)(list));
}

export function matchesQuery({ name, tags }: FileEntry, query: string) {
  return isFound(query, name, ...(tags ?? []).map(tag => tag.name));
}

/** Among the kinds that are listed at all, a chosen kind or the search text is enough here; the selectors ask for both. */
export function passesFilter(entry: FileEntry, { query, fileEntryTypes, defaultFileEntryTypes }: Filter) {
  if (defaultFileEntryTypes.length && !defaultFileEntryTypes.includes(entry.fileType)) return false;
  if (!query && !fileEntryTypes.length) return true;
  return fileEntryTypes.includes(entry.fileType) || (!!query && matchesQuery(entry, query));
}

/** Names are compared without regard to case. */
export function sortEntries({ sort: field, direction }: Order): ListOperator {
  return sort({ sort: field === 'name' ? 'normalizedName' : field, direction });
}

export function filterAndSort(filter: Filter, order: Order): ListOperator {
  return list => sortEntries(order)(list.filter(entry => passesFilter(entry, filter)));
}

export function appendAndArrange(entries: FileEntry[], filter: Filter, order: Order): ListOperator {
  return list => filterAndSort(filter, order)(upsert(entries)(list));
}

const cutEntries = new WeakMap<FileEntry, { rights: FileEntryOptions; cut: FileEntry }>();

/** Leaves each entry the operations that the rights allow too. What has not changed stays the same object. */
export function withModuleRights(entries: readonly FileEntry[], rights: FileEntryOptions) {
  return entries.map(entry => {
    const known = cutEntries.get(entry);
    if (known?.rights === rights) return known.cut;
    const cut = new FileEntry(entry);
    cut.options = allowedByBoth(cut.options, rights);
    cutEntries.set(entry, { rights, cut });
    return cut;
  });
}

function allowedByBoth(own: FileEntryOptions, rights: FileEntryOptions) {
  const operations = Object.keys(own) as (keyof FileEntryOptions)[];
  return FileEntryOptions.allowing(...operations.filter(name => own[name].available && rights[name].available));
}

function countChildren(children: FileEntry[], sign: 1 | -1) {
  const parentIds = children.map(({ directoryId }) => directoryId);
  return change(parentIds, ({ id, filesCount }) => ({
    filesCount: Math.max(0, (filesCount ?? 0) + sign * parentIds.filter(parentId => parentId === id).length),
  }));
}

function change(ids: (number | null)[], fieldsOf: (entry: FileEntry) => Partial<FileEntry>): ListOperator {
  const changed = new Set(ids);
  return list => list.map(entry => (changed.has(entry.id) ? new FileEntry({ ...entry, ...fieldsOf(entry) }) : entry));
}
