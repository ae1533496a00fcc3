import { findContact, findContacts } from './known-contacts';
import { ConversationType, ConversationVisibility } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Contact } from '~/core/models/contact';
import { Conversation } from '~/core/models/conversation';
import type { Group } from '~/core/models/group';

type List<T> = readonly T[] | null | undefined;

const madeRows = new WeakMap<Conversation, { sources: unknown[]; row: Conversation }>();

/** The rows of the list of conversations, with a header above the pinned ones and one above the others. */
export function processChats(
  conversations: readonly Conversation[],
  userId: number | null,
  contacts: List<Contact>,
  groups: List<Group> = [],
  drafts: List<ChatMessage> = [],
) {
  const rows = filterChats(conversations)
    .map(conversation => rowOf(conversation, userId, contacts, groups, drafts))
    .filter(({ isSystem }) => !isSystem);
  return createClustersFromChats(rows);
}

/** A message changes one conversation of hundreds: the others keep their rows. */
function rowOf(...sources: Parameters<typeof processChat<Conversation>>) {
  const [conversation] = sources;
  const made = madeRows.get(conversation);
  if (made?.sources.every((source, position) => source === sources[position])) return made.row;
  const row = processChat(...sources);
  madeRows.set(conversation, { sources, row });
  return row;
}

/** Those that are listed: the pinned ones first, and the newest first among each kind. */
export function filterChats(conversations: readonly Conversation[]) {
  return conversations
    .filter(({ isVisible, isSystem }) => isVisible !== ConversationVisibility.Hidden && !isSystem)
    .sort((a, b) => Number(!a.isPinned) - Number(!b.isPinned) || (b.lastTimeStampUtc ?? 0) - (a.lastTimeStampUtc ?? 0));
}

export function createClustersFromChats(sorted: readonly Conversation[]) {
  return [true, false].flatMap(isPinned => {
    const block = sorted.filter(conversation => !!conversation.isPinned === isPinned);
    return block.length ? [new Conversation({ isGroupHeader: true, isPinned }), ...block] : [];
  });
}

/** A copy with all that the screens show of its people and its draft. */
export function processChat<T extends Conversation | null | undefined>(
  conversation: T,
  userId: number | null,
  contacts: List<Contact>,
  groups: List<Group> = [],
  drafts: List<ChatMessage> = [],
): T {
  if (!conversation || !contacts) return conversation;
  const { draftMessageId, lastMessageSenderId: senderId } = conversation;
  const sender = senderId ? findContact(contacts, senderId) : undefined;
  // Not built anew: every message changes the list, and the dates of its rows are right already.
  return Object.assign(new Conversation({ constructed: true }), { constructed: false }, conversation, {
    isSystem: isSystem(conversation, userId),
    dynamicTitle: getTitle(conversation, userId, contacts, groups),
    privateContact: getPrivateContact(conversation, userId, contacts),
    lastMessageSender: senderId && senderId === userId ? null : sender,
    draftMessage: (draftMessageId && drafts?.find(({ id }) => id === draftMessageId)) || null,
    isGroupHeader: false,
  });
}

/** Its own title, or the names of its groups and of the other people who are in none of them. */
export function getTitle(
  { title, personIds, groupIds }: Conversation,
  userId: number | null,
  contacts: List<Contact>,
  groups?: List<Group>,
) {
  if (title) return title;
  const ownGroups = groupIds?.length && groups ? groups.filter(({ id }) => groupIds.includes(id)) : [];
  const unnamed = new Set([userId, ...ownGroups.flatMap(group => group.personIds ?? [])]);
  const people = findContacts(contacts ?? [], personIds ?? []).filter(
    ({ id, isPermanentlyDeleted }) => !unnamed.has(id) && !isPermanentlyDeleted,
  );
  return [...ownGroups, ...people].map(({ name }) => name).join(', ');
}

export function getPrivateContact({ type, personIds }: Conversation, userId: number | null, contacts: List<Contact>) {
  const otherId = type === ConversationType.Private && personIds?.find(id => id !== userId);
  const other = otherId && contacts && findContact(contacts, otherId);
  return other && !other.isPermanentlyDeleted ? other : null;
}

export function getTeamName(teamId: number | null | undefined, teams: List<{ id: number; name: string }>) {
  return teams?.find(({ id }) => id === teamId)?.name ?? null;
}

/** The person has no part in it, or no longer. */
export function isSystem(conversation: Conversation | null | undefined, userId: number | null) {
  return !conversation?.personIds?.some(id => id === userId) || !!conversation.isPermanentlyDeleted;
}

export function isOnline({ type, privateContact }: Conversation, onlinePersonIds: ReadonlySet<number>) {
  return type === ConversationType.Private && !!privateContact && onlinePersonIds.has(privateContact.id);
}
