import { copyMessage } from './copy-message';
import { createClustersFromMessages } from './message-clusters';
import { processAdditionalFlagsAndAttachments } from './message-completion';
import { byCreateTime, byIndexNumber, getLastMessageIndexNumber } from './message-lists';
import type { MessageProcessingContext } from './message-processing-context';
import type { ChatMessage } from '~/core/models/chat-message';

/** Results of the merge that hold no echo. Lists never change, so these need not be gone through again. */
const settledLists = new WeakSet<readonly ChatMessage[]>();

/**
 * The conversation's list with the new messages in it: each once, in order, clustered and completed.
 * A message that this does not change stays the same object.
 */
export function processChatMessages(context: MessageProcessingContext) {
  const { existingMessages, newMessages } = context;
  if (!newMessages?.length) return existingMessages;
  if (!onlyAppends(context)) return merge(existingMessages, newMessages, context);

  // Only the last held message can change; the one before it is there to tell its marks.
  const end = merge(existingMessages.slice(-2), newMessages, context).slice(1);
  const messages = existingMessages.slice(0, -1).concat(end);
  settledLists.add(messages);
  return messages;
}

/**
 * The server's copy replaces the held one and the echo, whichever of them comes first.
 * Stored messages bear the server's time: an echo behind them takes that time if it is later, or it would overtake them.
 */
export function removeDuplicatesAndConcat(
  existing: readonly ChatMessage[],
  newMessages: readonly ChatMessage[],
  conversationId: number,
) {
  const arrived = newMessages.filter(message => message.conversationId === conversationId);
  const arrivedTimes = new Map(arrived.map(({ uuid, createTime }) => [uuid, createTime]));
  const copies = new Map(arrived.filter(({ id }) => id).map(message => [message.id, message]));
  const echoes = new Map(arrived.filter(({ id }) => !id).map(message => [message.uuid, message]));
  for (const { uuid } of copies.values()) echoes.delete(uuid);

  const merged: ChatMessage[] = [];
  let latest = 0;
  for (const held of existing) {
    const { id, uuid, createTime } = held;
    if (!id) {
      if (arrivedTimes.has(uuid)) latest = Math.max(latest, arrivedTimes.get(uuid)!);
      else merged.push(createTime < latest ? copyMessage(held, { createTime: latest }) : held);
      continue;
    }
    if (createTime > latest) latest = createTime;
    const copy = copies.get(id);
    if (copy) copies.delete(id);
    if (echoes.size) echoes.delete(uuid);
    merged.push(copy ? inPlaceOf(held, copy) : held);
  }
  return merged.concat([...copies.values(), ...echoes.values()]);
}

/** Puts each message that the server has not stored yet (oldest first) before the first one written after it. */
export function processNotSentMessages(stored: ChatMessage[], notSent: readonly ChatMessage[]) {
  if (!notSent.length) return stored;
  const messages: ChatMessage[] = [];
  let next = 0;
  for (const message of stored) {
    while (next < notSent.length && notSent[next].createTime < message.createTime) messages.push(notSent[next++]);
    messages.push(message);
  }
  return messages.concat(notSent.slice(next));
}

function onlyAppends({ existingMessages, newMessages, processFirstUnreadMessage = true }: MessageProcessingContext) {
  if (processFirstUnreadMessage || existingMessages.length < 2 || !settledLists.has(existingMessages)) return false;
  const last = getLastMessageIndexNumber(existingMessages);
  return newMessages!.every(({ indexNumber = 0 }) => indexNumber > last);
}

function merge(existing: ChatMessage[], newMessages: readonly ChatMessage[], context: MessageProcessingContext) {
  const { stored, notSent } = sortByState(removeDuplicatesAndConcat(existing, newMessages, context.conversationId));
  const ordered = processNotSentMessages(stored, notSent);
  const clustered = createClustersFromMessages(ordered, context.processFirstUnreadMessage);
  const messages = processAdditionalFlagsAndAttachments(clustered, context);
  if (!notSent.length) settledLists.add(messages);
  return messages;
}

function inPlaceOf(held: ChatMessage, copy: ChatMessage) {
  if (copy === held) return held;
  return copyMessage(copy, {
    isFirstUnreadMessage: held.isFirstUnreadMessage,
    isFirstMessageOfConversation: held.isFirstMessageOfConversation || copy.isFirstMessageOfConversation,
  });
}

/** Most messages arrive in order, and then the long list is spared its sorting. */
function sortByState(messages: readonly ChatMessage[]) {
  const stored: ChatMessage[] = [];
  const notSent: ChatMessage[] = [];
  let isInOrder = true;
  let previous = 0;
  for (const message of messages) {
    const { indexNumber } = message;
    if (indexNumber == null) {
      notSent.push(message);
      continue;
    }
    stored.push(message);
    isInOrder &&= previous <= indexNumber;
    previous = indexNumber;
  }
  return { stored: isInOrder ? stored : stored.sort(byIndexNumber), notSent: notSent.sort(byCreateTime) };
}
