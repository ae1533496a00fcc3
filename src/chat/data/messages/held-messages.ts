import type { StateOperator } from '@ngxs/store';
import { compose } from '@ngxs/store/operators';
import { copyMessage } from '../rules/copy-message';
import { MessageHelper } from '../rules/message.helper';
import type { MessagesStateModel } from './messages-state.model';
import type { ChatMessage } from '~/core/models/chat-message';

/** Answers with the message itself when it has nothing to change. */
export type MessageChange = (message: ChatMessage) => ChatMessage;

type Operator = StateOperator<MessagesStateModel>;
export type OtherList = 'requiredActions' | 'savedMessages';

/** The list in the store itself, not a copy. */
export function held({ all }: Pick<MessagesStateModel, 'all'>, conversationId: number | null | undefined) {
  return all.find(entry => entry.conversationId === conversationId)?.messages ?? [];
}

/** Sent from here, and not yet back from the server. */
export function isEcho({ id }: ChatMessage) {
  return !id;
}

export function endsInEcho(messages: ChatMessage[]) {
  return messages.slice(-1).some(isEcho);
}

export function withId(id: number, fields: Partial<ChatMessage>): MessageChange {
  return message => (message.id === id ? copyMessage(message, fields) : message);
}

export function replacedBy(messages: ChatMessage[]): MessageChange {
  const byId = new Map(messages.map(message => [message.id, message]));
  return message => byId.get(message.id) ?? message;
}

export function readUpTo(index: number): MessageChange {
  return message =>
    message.isUnread && message.indexNumber && message.indexNumber <= index
      ? copyMessage(message, { isUnread: false })
      : message;
}

/** The same list when no message has changed, so that its readers rest. */
export function changed(messages: ChatMessage[], change: MessageChange) {
  const result = messages.map(message => change(message));
  return result.some((message, place) => message !== messages[place]) ? result : messages;
}

/** An echo leaves a list only for the server's copy: the others are carried over. */
export function setHeld(conversationId: number, messages: ChatMessage[]): Operator {
  return state => {
    const entry = { conversationId, messages: withEchoesOf(held(state, conversationId), messages) };
    const place = state.all.findIndex(other => other.conversationId === conversationId);
    const all = [...state.all];
    all[place < 0 ? all.length : place] = entry;
    return { ...state, all };
  };
}

/** For an echo that no copy will replace. */
export function removeEcho({ conversationId, uuid }: ChatMessage): Operator {
  const isOther = (message: ChatMessage) => !isEcho(message) || message.uuid !== uuid;
  const remove: Operator = state => ({
    ...state,
    all: state.all.map(entry =>
      entry.conversationId === conversationId ? { ...entry, messages: entry.messages.filter(isOther) } : entry,
    ),
    currentMessages: state.currentMessages.filter(isOther),
  });
  return compose(remove, markRuns(conversationId));
}

/** Shows where days and one person's messages begin and end, when an echo has come, failed or gone without a merge. */
export function markRuns(conversationId: number): Operator {
  return state => {
    const messages = held(state, conversationId);
    const marked = MessageHelper.createClustersFromMessages(messages, false);
    const copies = new Map(messages.map((message, place) => [message, marked[place]]));
    return changeMessagesOf(conversationId, message => copies.get(message) ?? message)(state);
  };
}

/** Changes the held lists and the window together, and the other lists that are named. */
export function changeMessages(change: MessageChange, ...others: OtherList[]): Operator {
  return state => {
    const changeOnce = sharingCopies(change);
    const all = state.all.map(entry => {
      const messages = changed(entry.messages, changeOnce);
      return messages === entry.messages ? entry : { ...entry, messages };
    });
    const result = { ...state, all: all.some((entry, place) => entry !== state.all[place]) ? all : state.all };
    for (const list of ['currentMessages', ...others] as const) result[list] = changed(state[list], changeOnce);
    return result;
  };
}

export function changeMessagesOf(conversationId: number, change: MessageChange, ...others: OtherList[]) {
  return changeMessages(inConversation(conversationId, change), ...others);
}

export function inConversation(conversationId: number, change: MessageChange): MessageChange {
  return message => (message.conversationId === conversationId ? change(message) : message);
}

/** A message that stands in two lists is copied once. */
function sharingCopies(change: MessageChange): MessageChange {
  const copies = new Map<ChatMessage, ChatMessage>();
  return message => {
    const copy = copies.get(message) ?? change(message);
    if (copy !== message) copies.set(message, copy);
    return copy;
  };
}

function withEchoesOf(former: ChatMessage[], messages: ChatMessage[]) {
  const missing = new Map(former.filter(isEcho).map(echo => [echo.uuid, echo]));
  if (missing.size) for (const { uuid } of messages) missing.delete(uuid);
  if (!missing.size) return messages;
  return MessageHelper.createClustersFromMessages(
    MessageHelper.processNotSentMessages(messages, [...missing.values()]),
    false,
  );
}
