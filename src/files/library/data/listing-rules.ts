import { type Order, idsOf, moveToFront, removeByIds, upsert } from './entity-list-operators';
import {
  type ListOperator,
  addCreatedFolders,
  appendAndArrange,
  filterAndSort,
  rename,
  sortEntries,
} from './file-list-operators';
import type { LibraryFilesStateModel, LibraryFilter } from './library.token';
import type { UploadFileStatus } from './upload-file-status';
import type { FileEntry } from '~/files/data/file-entry';
import { UploadStatus } from '~/files/data/files.enums';
import type { LibraryFilesQuery } from '~/files/data/library-files-query';

export type PageQuery = LibraryFilesQuery & Order & { limit: number };
type Lists = Pick<LibraryFilesStateModel, 'files' | 'last'>;
type Pages = Lists & Pick<LibraryFilesStateModel, 'isLastFileLoaded'>;

export function fileOrder(filter: LibraryFilter, isGrid: boolean): Order {
  return isGrid ? { sort: filter.gridFileSort, direction: filter.gridFileDirection } : listOrder(filter);
}

export function folderOrder(filter: LibraryFilter, isGrid: boolean): Order {
  return isGrid ? { sort: filter.gridFolderSort, direction: filter.gridFolderDirection } : listOrder(filter);
}

/** Asks for the first page. */
export function pageQuery(filter: LibraryFilter, isGrid: boolean): PageQuery {
  const { folderId, query, limit, fileEntryTypes: chosen, defaultFileEntryTypes: allowed } = filter;
  return { folderId, query, limit, fileEntryTypes: chosen.length ? chosen : allowed, ...fileOrder(filter, isGrid) };
}

export function withFirstPage({ last }: Lists, page: FileEntry[], limit: number) {
  return { files: page, last: removeByIds(idsOf(page))(last), isLastFileLoaded: page.length < limit };
}

export function withFurtherPage(state: Pages, page: FileEntry[], limit: number) {
  return {
    files: upsert(page)(state.files),
    last: removeByIds(idsOf(page))(state.last),
    isLastFileLoaded: state.isLastFileLoaded || page.length < limit,
  };
}

/** A file that now sorts last waits in `last`: its true place may be in a page that is not loaded. */
export function withRenamed(state: Pages, renamed: FileEntry, filter: LibraryFilter, order: Order): Lists {
  const files = filterAndSort(filter, order)(rename(renamed)(state.files));
  const beyond = state.isLastFileLoaded ? [] : files.slice(-1).filter(({ id }) => id === renamed.id);
  return { files: files.slice(0, files.length - beyond.length), last: upsert(beyond)(state.last) };
}

/** An upload that sorts after a full page waits in `last`, so that the next page is asked for at the right place. */
export function withUploaded({ files, last }: Lists, upload: FileEntry, limit: number, order: Order): Lists {
  const arranged = sortEntries(order)(upsert([upload])(files));
  const isBeyond = arranged.length > limit && arranged.at(-1) === upload && !idsOf(files).includes(upload.id);
  return isBeyond ? { files, last: upsert([upload])(last) } : { files: arranged, last: removeByIds([upload.id])(last) };
}

/** Copies that sort after the loaded pages wait in `last` too: in `files` each would hide a file of the next page. */
export function withCopies(state: Pages, copies: FileEntry[], filter: LibraryFilter, order: Order): Lists {
  const files = appendAndArrange(copies, filter, order)(state.files);
  const beyond: FileEntry[] = [];
  while (!state.isLastFileLoaded && copies.includes(files.at(-1)!)) beyond.unshift(files.pop()!);
  return { files, last: upsert(beyond)(state.last) };
}

/** The top folders of an uploaded tree come first among the recent ones, and the oldest give way. */
export function addRecentTree(created: FileEntry[], topGuids: string[], max: number): ListOperator {
  return folders => {
    const topCount = created.filter(({ taskUid }) => topGuids.includes(taskUid ?? '')).length;
    const over = Math.max(0, folders.length + topCount - max);
    const used = over > max ? created.slice(0, max).reverse() : created;
    const kept = folders.slice(0, Math.max(0, folders.length - over));
    return moveToFront(idsOf(used))(addCreatedFolders(used, null)(kept)).slice(0, max);
  };
}

/** The listed folder that was created for a finished upload. */
export function folderOfUpload(fileGuid: string, rows: UploadFileStatus[], folders: FileEntry[]) {
  const folderGuid = rows.find(row => row.fileGuid === fileGuid && row.status === UploadStatus.Complete)?.folderGuid;
  return folderGuid ? folders.find(({ taskUid }) => taskUid === folderGuid) : undefined;
}

/** The ids, and those of the entries that lie anywhere below one of them. */
export function withDescendants(ids: number[], entries: FileEntry[]) {
  const below = entries.filter(({ path }) => ids.some(id => path?.includes(`.${id}.`)));
  return [...new Set([...ids, ...idsOf(below)])];
}

function listOrder({ listSort, listDirection }: LibraryFilter): Order {
  return { sort: listSort, direction: listDirection };
}
