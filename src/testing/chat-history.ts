import type { TestRequest } from '@angular/common/http/testing';
import { aContact, aConversation, aMessage, setUpChat } from './chat';
import { LoadConversationMessages } from '~/chat/data/chat-messages.actions';
import { held, setHeld } from '~/chat/data/messages/held-messages';
import type { MessagesStateModel } from '~/chat/data/messages/messages-state.model';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Conversation } from '~/core/models/conversation';

/** The whole numbers from one to another, both included. */
export function span(from: number, to: number) {
  return Array.from({ length: to - from + 1 }, (_, place) => from + place);
}

export function messages(from: number, to: number, fields?: Partial<ChatMessage>) {
  return span(from, to).map(index => aMessage(index, fields));
}

/** Written by the signed-in person after all other messages. */
export function anEcho(uuid: string, fields?: Partial<ChatMessage>) {
  return aMessage(99_999, { id: undefined, indexNumber: undefined, uuid, senderId: 1, ...fields });
}

/** Stored messages by their index numbers, echoes by their uuids. */
export function outline(list: ChatMessage[]) {
  return list.map(({ indexNumber, uuid }) => indexNumber ?? uuid);
}

export function breakOff(request: TestRequest) {
  request.flush(null, { status: 500, statusText: 'Broken' });
}

/** The conversations 1, with the given fields, and 2. None is open yet, and a page has 4 messages. */
export function setUpHistory(fields: Partial<Conversation> = {}) {
  const chat = setUpChat();
  const { store, holdChat, requestsTo, start } = chat;
  chat.holdContacts([aContact(1), aContact(2)]);
  chat.holdConversations([aConversation(1, fields), aConversation(2)]);
  holdChat({ chatLayout: { maxVisibleMessages: 4 } });

  const state = (): MessagesStateModel => store.snapshot().chatState.messages;
  const holdMessages = (list: ChatMessage[]) => holdChat({ messages: setHeld(list[0].conversationId, list)(state()) });

  const open = (id = 1, messageUid?: string) => {
    holdChat({ conversations: { currentId: id } });
    return start(new LoadConversationMessages(id, false, messageUid));
  };

  /** Takes the one open request whose path below /api/Chat/ begins so. */
  const asked = (path: string) => {
    const requests = requestsTo(`Chat/${path}`);
    expect(requests, path).toHaveLength(1);
    return requests[0];
  };

  const openWith = (page: ChatMessage[], messageUid?: string) => {
    open(page[0]?.conversationId, messageUid);
    asked('GetLastMessages').flush(page);
  };

  return {
    ...chat,
    state,
    holdMessages,
    open,
    openWith,
    asked,
    pageRequests: () => [...requestsTo('Chat/GetMessages'), ...requestsTo('Chat/GetLastMessages')],
    shown: () => outline(state().currentMessages),
    heldOf: (id = 1) => outline(held(state(), id)),
    /** The held copy and the shown one of a message of conversation 1. */
    copiesOf: (index: number) =>
      [held(state(), 1), state().currentMessages].map(list => list.find(({ indexNumber }) => indexNumber === index)),
  };
}
