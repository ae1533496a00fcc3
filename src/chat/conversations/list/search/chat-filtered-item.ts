import type { ContactListItem } from '~/core/models/contact-list-item';
import type { Conversation } from '~/core/models/conversation';

export enum ChatFilteredItemType {
  Contact = 1,
  Conversation = 2,
  Group = 3,
  Header = 4,
}

export enum ChatFilterContentType {
  Contacts = 1,
  GroupConversations = 2,
}

export interface ChatFilteredItemHeader {
  contentType: ChatFilterContentType;
  /** A key or a finished text. */
  title: string;
  /** All matches of the section, also those that are not shown. */
  itemsCount: number;
  expanded: boolean;
}

/** Escaped text in which each match is a `strong` element. */
export interface Highlights {
  highlightedTitle?: string;
  highlightedPersons?: string;
}

/** A row of the search's results; its type says which of the three it holds. */
export interface ChatFilteredItem {
  itemType: ChatFilteredItemType;
  uuid: string;
  header?: ChatFilteredItemHeader;
  contact?: ContactListItem & Highlights;
  conversation?: Conversation & Highlights;
}
