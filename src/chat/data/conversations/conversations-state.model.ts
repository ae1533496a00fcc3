import type { StateContext } from '@ngxs/store';
import type { Conversation } from '~/core/models/conversation';

export interface TypingPerson {
  personId: number;
  timeoutId: number;
}

export interface ConversationsStateModel {
  /** Those of the chat, and those that carry the comments of the wall's posts. */
  all: Conversation[];
  currentId: number | null;
  /** The message to highlight. */
  messageUid: string | null;
  /** A conversation is being opened. */
  isLoading: boolean;
  isAssignmentLoading: boolean;
  /** The first load has ended, in whatever way. */
  dataLoaded: boolean;
  /** The server's whole list has come; after a failed load the hub may bring single conversations. */
  isLoaded: boolean;
  dashboardDataLoaded: boolean;
  typing: TypingPerson[];
  conversationsInLoading: boolean;
}

export type ConversationsContext = StateContext<ConversationsStateModel>;

export const conversationsDefaults: ConversationsStateModel = {
  all: [],
  currentId: null,
  messageUid: null,
  isLoading: false,
  isAssignmentLoading: false,
  dataLoaded: false,
  isLoaded: false,
  dashboardDataLoaded: false,
  typing: [],
  conversationsInLoading: false,
};
