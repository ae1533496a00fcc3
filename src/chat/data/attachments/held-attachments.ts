import type { StateOperator } from '@ngxs/store';
import { addAttachments, listingOf } from './attachment-order';
import { AttachmentsSearchModel } from './attachments-search-model';
import type { AttachmentsStateModel } from './attachments-state.model';
import { ChatAttachmentEntry } from './chat-attachment-entry';
import { ChatAttachmentHelper } from './chat-attachment.helper';
import type { ChatMessage } from '~/core/models/chat-message';
import type { ConversationAttachment } from '~/core/models/conversation-attachment';
import { putLast } from '~/core/store/list-operators';

type State = AttachmentsStateModel;
type Change = StateOperator<State>;
type ConversationId = number | null;

export function heldOf({ all }: State, conversationId: ConversationId) {
  return recordOf(all, conversationId)?.attachments;
}

export function searchOf({ searchAttachments }: State, conversationId: ConversationId) {
  return recordOf(searchAttachments, conversationId);
}

export function countOf({ chatAttachmentCounts }: State, conversationId: ConversationId) {
  return recordOf(chatAttachmentCounts, conversationId)?.count;
}

/** Fewer are shown than a page holds and than there are. */
export function isWindowShort(state: State, conversationId: number) {
  const wanted = Math.min(searchOf(state, conversationId)?.limit ?? 0, countOf(state, conversationId) ?? 0);
  return state.currentAttachments.length < wanted;
}

/** It begins no later than the held entries end: some may have been deleted since it was chosen. */
export function wantedPage(state: State, conversationId: number) {
  const search = searchOf(state, conversationId)!;
  const skip = Math.min(search.skip, heldOf(state, conversationId)?.length ?? 0);
  return new AttachmentsSearchModel({ ...search, skip });
}

export function showsOtherFiles(state: State, conversationId: ConversationId) {
  const [first] = state.currentAttachments;
  return !!first && !heldOf(state, conversationId)?.some(({ id }) => id === first.id);
}

export function rewindSearch(conversationId: number): Change {
  return state => {
    const search = searchOf(state, conversationId) ?? ChatAttachmentHelper.getDefaultSearchModel(conversationId);
    const rewound = new AttachmentsSearchModel({ ...search, limit: state.attachmentsLimit, skip: 0 });
    return { ...state, searchAttachments: put(state.searchAttachments, rewound) };
  };
}

export function changeSearches(changes: Partial<AttachmentsSearchModel>): Change {
  return state => ({
    ...state,
    searchAttachments: state.searchAttachments.map(search => new AttachmentsSearchModel({ ...search, ...changes })),
  });
}

/** What was held in another order, or of other kinds, is forgotten: no page of the new list may be added to it. */
export function replaceSearch(conversationId: ConversationId, search: AttachmentsSearchModel): Change {
  return state => {
    const former = searchOf(state, conversationId);
    if (!former) return state;
    const isSameList = listingOf(former) === listingOf(search);
    return {
      ...state,
      searchAttachments: state.searchAttachments.map(held => (held === former ? search : held)),
      all: isSameList ? state.all : state.all.filter(held => held.conversationId !== conversationId),
    };
  };
}

export function storePage(conversationId: number, page: readonly ConversationAttachment[], replace: boolean): Change {
  return state => {
    const entries = page.map(record => new ChatAttachmentEntry(record));
    const attachments = replace ? entries : putLast(entries)(heldOf(state, conversationId) ?? []);
    return { ...state, all: put(state.all, { conversationId, attachments }) };
  };
}

export function storeCount(conversationId: number, count: number): Change {
  return state => ({ ...state, chatAttachmentCounts: put(state.chatAttachmentCounts, { conversationId, count }) });
}

/** Lists and counts those of the entries that are neither listed nor counted yet. */
export function addEntries(conversationId: number, entries: readonly ChatAttachmentEntry[], isOpen: boolean): Change {
  return state => {
    const held = heldOf(state, conversationId);
    const unheard = entries.filter(({ attachmentUuid }) => !state.announcedUuids.has(attachmentUuid!));
    if (!unheard.length) return state;

    const added = unheard.filter(entry => !held?.some(({ id }) => id === entry.id));
    const announcedUuids = new Set([...state.announcedUuids, ...unheard.map(entry => entry.attachmentUuid!)]);
    const counted = { ...state, announcedUuids, chatAttachmentCounts: countsWith(state, conversationId, added.length) };
    const search = searchOf(state, conversationId);
    if (!held || !search) return counted;

    const attachments = addAttachments(search, added, held);
    const listed = { ...counted, all: put(state.all, { conversationId, attachments }) };
    if (!isOpen) return listed;
    const shown = state.currentAttachments;
    // A window that shows all that is held also grows at its end.
    const showsAll = shown.length === held.length;
    return { ...listed, currentAttachments: showsAll ? attachments : addAttachments(search, added, shown, false) };
  };
}

/** Builds the entries of the message's attachments anew; who posted them, and when, stays. */
export function refreshEntries({ conversationId, attachments, uuid }: ChatMessage): Change {
  const attachmentOf = ({ id }: ChatAttachmentEntry) => attachments?.find(file => file.fileSystemEntryId === id);
  const refresh = (entry: ChatAttachmentEntry) => {
    const attachment = attachmentOf(entry);
    if (!attachment) return entry;
    const { personId: id, personFirstName: firstName, personLastName: lastName, personPhoto: photo } = entry;
    const [fresh] = ChatAttachmentHelper.getFileAttachments([attachment], { id, firstName, lastName, photo }, uuid);
    return new ChatAttachmentEntry({ ...entry, ...fresh, createTime: entry.createTime });
  };
  return changeEntries(conversationId, list => (list.some(attachmentOf) ? list.map(refresh) : list));
}

export function removeEntries(conversationId: number, fileIds: readonly number[]): Change {
  const ids = new Set(fileIds.filter(Boolean));
  const isGone = ({ id }: ChatAttachmentEntry) => ids.has(id);
  const remove = changeEntries(conversationId, list => (list.some(isGone) ? list.filter(e => !isGone(e)) : list));
  return state => ({ ...remove(state), chatAttachmentCounts: countsWith(state, conversationId, -ids.size) });
}

/** In the held list and in the window alike. */
function changeEntries(conversationId: number, change: (list: ChatAttachmentEntry[]) => ChatAttachmentEntry[]): Change {
  return state => {
    const held = heldOf(state, conversationId);
    const attachments = held && change(held);
    return {
      ...state,
      all: attachments && attachments !== held ? put(state.all, { conversationId, attachments }) : state.all,
      currentAttachments: change(state.currentAttachments),
    };
  };
}

function countsWith(state: State, conversationId: number, difference: number) {
  const count = countOf(state, conversationId);
  if (count === undefined) return state.chatAttachmentCounts;
  return put(state.chatAttachmentCounts, { conversationId, count: Math.max(0, count + difference) });
}

function recordOf<T extends { conversationId: number }>(records: readonly T[], conversationId: ConversationId) {
  return records.find(record => record.conversationId === conversationId);
}

/** In the place of its conversation's record, or at the end. */
function put<T extends { conversationId: number }>(records: readonly T[], record: T) {
  const position = records.findIndex(({ conversationId }) => conversationId === record.conversationId);
  return position < 0 ? [...records, record] : records.with(position, record);
}
