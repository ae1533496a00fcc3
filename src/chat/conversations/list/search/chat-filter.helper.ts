import { type ChatFilteredItem, type ChatFilteredItemHeader, ChatFilteredItemType } from './chat-filtered-item';
import { GroupContactHelper } from '~/chat/data/rules/group-contact.helper';
import { findContacts } from '~/chat/data/rules/known-contacts';
import { ConversationType } from '~/core/enums/chat';
import { FeatureKind } from '~/core/enums/features';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { foldName, splitAtHits } from '~/core/helpers/name-search';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { SortHelper } from '~/core/helpers/sort.helper';
import type { Contact } from '~/core/models/contact';
import type { ContactListItem } from '~/core/models/contact-list-item';
import type { Conversation } from '~/core/models/conversation';
import type { Group } from '~/core/models/group';

type Named = Pick<Contact, 'firstName' | 'lastName'>;

/** The latest search of each list: all conversations and groups ask for the same one. */
const searches = new WeakMap<readonly Contact[], { query: string; ids: ReadonlySet<number> }>();

/** Finds people, group conversations and groups by the beginnings of their names' words. */
export class ChatFilterHelper {
  static readonly shortListCount = 6;

  /** Those whose first name matches come before those found by the last name. */
  static getContactsFilteredItems(
    query: string,
    header: ChatFilteredItemHeader,
    activeContacts: readonly ContactListItem[],
    userId: number | null,
    isAnyExpanded: boolean,
  ) {
    const others = activeContacts.filter(({ id }) => id !== userId);
    const found = new Set([
      ...others.filter(({ firstName }) => foldName(firstName).startsWith(foldName(query))),
      ...others.filter(contact => isNameMatched(query, contact)),
    ]);
    const rows = [...found].map(contact => ({
      itemType: ChatFilteredItemType.Contact,
      uuid: contact.uuid,
      contact: { ...contact, highlightedTitle: highlightName(query, contact) },
    }));
    return section(header, rows, isAnyExpanded);
  }

  /** A group that has a conversation is listed once, as that conversation. */
  static getGroupConversationsFilteredItems(
    query: string,
    header: ChatFilteredItemHeader,
    conversations: readonly Conversation[],
    groups: readonly Group[],
    contacts: readonly Contact[],
    isAnyExpanded: boolean,
  ) {
    const conversationRows = this.getConversationFilteredItems(query, conversations, contacts);
    const listedGroupIds = conversationRows
      .filter(({ conversation }) => conversation.featureType === FeatureKind.Group)
      .map(({ conversation }) => conversation.featureId);
    const rows = [...conversationRows, ...this.getGroupFilteredItems(query, groups, contacts, listedGroupIds)];
    return section(header, rows.sort(this.sortByTitle), isAnyExpanded);
  }

  static getConversationFilteredItems(
    query: string,
    conversations: readonly Conversation[],
    contacts: readonly Contact[],
  ) {
    return conversations
      .filter(({ type }) => type !== ConversationType.Private)
      .filter(chat => this.isTitleMatched(chat, query) || this.isContainsQueryPersons(query, chat.personIds, contacts))
      .map(conversation => ({
        itemType: ChatFilteredItemType.Conversation,
        uuid: `${ChatFilteredItemType.Conversation}_${conversation.id}`,
        conversation: {
          ...conversation,
          highlightedTitle: this.highlightQueryString(query, conversation.dynamicTitle),
          highlightedPersons: this.getHighlightedPersons(query, conversation.personIds, contacts),
        },
      }));
  }

  static getGroupFilteredItems(
    query: string,
    groups: readonly Group[],
    contacts: readonly Contact[],
    leftOutIds: readonly (number | undefined)[],
  ) {
    return groups
      .map(group => GroupContactHelper.setActiveMembers(group, contacts))
      .filter(({ id, personIds }) => !leftOutIds.includes(id) && personIds.length > 1)
      .filter(
        ({ name, personIds }) =>
          this.isAnyWordStartedWith(query, name) || this.isContainsQueryPersons(query, personIds, contacts),
      )
      .map(group => ({
        itemType: ChatFilteredItemType.Group,
        uuid: `${ChatFilteredItemType.Group}_${group.id}`,
        contact: {
          ...GroupContactHelper.mapToContacts(group),
          highlightedTitle: this.highlightQueryString(query, group.name),
        },
      }));
  }

  static isTitleMatched({ dynamicTitle }: Conversation, query: string) {
    return this.isAnyWordStartedWith(query, dynamicTitle);
  }

  static isContainsQueryPersons(query: string, personIds: readonly number[] | undefined, contacts: readonly Contact[]) {
    const found = idsFoundIn(contacts, query);
    return !!personIds?.some(id => found.has(id));
  }

  /** Each word of the query begins one of the text, in any order. */
  static isAnyWordStartedWith(query: string, text?: string) {
    const words = foldName(text).split(/\s+/);
    return foldName(query)
      .split(/\s+/)
      .every(start => words.some(word => word.startsWith(start)));
  }

  /** The members' names, those that match first. */
  static getHighlightedPersons(query: string, personIds: readonly number[] | undefined, contacts: readonly Contact[]) {
    const members = findContacts(contacts, personIds ?? []);
    const found = idsFoundIn(contacts, query);
    return [
      ...members.filter(({ id }) => found.has(id)).map(member => highlightName(query, member)),
      ...members.filter(({ id }) => !found.has(id)).map(({ name }) => HtmlTextHelper.escapeText(name)),
    ].join(', ');
  }

  /** Plain text as markup, with every occurrence of the query in a `strong` element. */
  static highlightQueryString(query: string, text?: string) {
    return splitAtHits(text, query)
      .map(piece => HtmlTextHelper.escapeText(piece))
      .map((piece, index) => (index % 2 ? `<strong>${piece}</strong>` : piece))
      .join('');
  }

  static sortByTitle(a: ChatFilteredItem, b: ChatFilteredItem) {
    const titled = ({ contact, conversation }: ChatFilteredItem) => contact ?? { title: conversation?.dynamicTitle };
    return SortHelper.compareByTitleFn(titled(a), titled(b));
  }
}

function section(header: ChatFilteredItemHeader, rows: ChatFilteredItem[], isWhole: boolean): ChatFilteredItem[] {
  const itemsCount = rows.length;
  if (!itemsCount) return [];
  return [
    { itemType: ChatFilteredItemType.Header, uuid: `${header.title}_${itemsCount}`, header: { ...header, itemsCount } },
    ...(isWhole ? rows : rows.slice(0, ChatFilterHelper.shortListCount)),
  ];
}

function isNameMatched(query: string, person: Named) {
  return ChatFilterHelper.isAnyWordStartedWith(query, PersonNameHelper.getFullname(person));
}

function idsFoundIn(contacts: readonly Contact[], query: string) {
  const latest = searches.get(contacts);
  if (latest?.query === query) return latest.ids;
  const found = contacts.filter(contact => isNameMatched(query, contact));
  const ids = new Set(found.map(({ id }) => id));
  searches.set(contacts, { query, ids });
  return ids;
}

function highlightName(query: string, person: Named) {
  return ChatFilterHelper.highlightQueryString(query, PersonNameHelper.getFullname(person));
}
