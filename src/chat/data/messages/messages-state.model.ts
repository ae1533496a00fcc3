import type { StateContext } from '@ngxs/store';
import type { MessageLength } from './message-length';
import type { ChatMessage } from '~/core/models/chat-message';
import type { SearchRequest } from '~/core/models/search-request';
import type { LoadStatus } from '~/core/store/load-status';

export interface ConversationMessages {
  conversationId: number;
  messages: ChatMessage[];
}

export interface MessagesStateModel {
  /** What is held of each conversation. */
  all: ConversationMessages[];
  /** The window: the run of the open conversation's messages that the history shows. */
  currentMessages: ChatMessage[];
  /** Requests in the open conversation that wait for the person's answer. */
  requiredActions: ChatMessage[];
  messagesLength: MessageLength[];
  /** What stands in the composers. */
  notSent: ChatMessage[];
  editingIds: ReadonlySet<number>;
  /** Uuids of the open conversation's messages with a copy by text message. */
  sentSmsIds: ReadonlySet<string>;
  sentEmailIds: ReadonlySet<string>;
  /** How the load of a whole window stands, the newest of all. */
  firstLoad: LoadStatus;
  /** The window reaches the newest message. */
  isLastCurrentMessageLoaded: boolean;
  selectedReadConfirmation: ChatMessage | null;
  savedMessages: ChatMessage[];
  /** Unknown until the server has told it. */
  savedMessagesCount: number | null;
  searchSavedMessages: SearchRequest | null;
  draftMessages: ChatMessage[];
}

export type MessagesContext = StateContext<MessagesStateModel>;

export const messagesDefaults: MessagesStateModel = {
  all: [],
  currentMessages: [],
  requiredActions: [],
  messagesLength: [],
  notSent: [],
  editingIds: new Set(),
  sentSmsIds: new Set(),
  sentEmailIds: new Set(),
  firstLoad: 'loaded',
  isLastCurrentMessageLoaded: false,
  selectedReadConfirmation: null,
  savedMessages: [],
  savedMessagesCount: null,
  searchSavedMessages: null,
  draftMessages: [],
};
