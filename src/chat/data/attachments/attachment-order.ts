import type { AttachmentsSearchModel } from './attachments-search-model';
import type { ChatAttachmentEntry } from './chat-attachment-entry';
import { SortHelper } from '~/core/helpers/sort.helper';

type Entries = readonly ChatAttachmentEntry[];

/** A copy of the list with each new entry where the server would have put it, if that place is loaded. */
export function addAttachments(search: AttachmentsSearchModel, newEntries: Entries, list: Entries, pageCheck = true) {
  const result = [...list];
  for (const entry of newEntries) {
    if (!canAddAttachment(search, entry, result, pageCheck)) continue;
    const position = result.findIndex(held => precedes(entry, held, search));
    result.splice(position < 0 ? result.length : position, 0, entry);
  }
  return result;
}

export function canAddAttachment(
  search: AttachmentsSearchModel,
  entry: ChatAttachmentEntry,
  list: Entries,
  pageCheck = true,
) {
  const { fileEntryTypes, skip, limit } = search;
  if (fileEntryTypes.length && !fileEntryTypes.includes(entry.fileType)) return false;
  const last = list.at(-1);
  const isWhole = pageCheck && skip + limit > list.length;
  return !last || isWhole || precedes(entry, last, search);
}

/** Whether the held entry's key is smaller than the new one's. */
export function compareAttachments(
  held: ChatAttachmentEntry,
  entry: ChatAttachmentEntry,
  { sort }: AttachmentsSearchModel,
) {
  switch (sort) {
    case 'name':
      return SortHelper.compareByNameFn(held, entry) < 0;
    case 'fileType':
      return String(held.fileType) < String(entry.fileType);
    case 'fileSize':
      return held.fileSize < entry.fileSize;
    default:
      return (held.updateTime ?? 0) < (entry.updateTime ?? 0);
  }
}

/** The same for two searches whose pages belong to one list. */
export function listingOf(search?: AttachmentsSearchModel) {
  return search && [search.sort, search.direction, ...search.fileEntryTypes.toSorted()].join();
}

function precedes(entry: ChatAttachmentEntry, held: ChatAttachmentEntry, search: AttachmentsSearchModel) {
  return compareAttachments(held, entry, search) === (search.direction === 'desc');
}
