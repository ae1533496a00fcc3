import { isDashboardConversation } from './conversation-kinds';
import type { ConversationsStateModel } from './conversations-state.model';
import { Conversation } from '~/core/models/conversation';

export function findConversation({ all }: ConversationsStateModel, conversationId: number | null) {
  return all.find(({ id }) => id === conversationId);
}

/** Builds a held record anew with other fields. When it has them already, the state stays the same object. */
export function changeConversation(id: number | null, fields: Partial<Conversation>) {
  return (state: ConversationsStateModel): ConversationsStateModel => {
    const held = findConversation(state, id);
    const names = Object.keys(fields) as (keyof Conversation)[];
    if (!held || names.every(name => held[name] === fields[name])) return state;
    return { ...state, all: putConversation(state.all, new Conversation({ ...held, ...fields })) };
  };
}

/** In the place of its former self, or first. */
export function putConversation(all: Conversation[], conversation: Conversation) {
  const isHeld = all.some(({ id }) => id === conversation.id);
  return isHeld ? all.map(held => (held.id === conversation.id ? conversation : held)) : [conversation, ...all];
}

export function replaceChatConversations(all: Conversation[], received: Conversation[]) {
  return [...all.filter(isDashboardConversation), ...newestOf(all, received)];
}

export function synchronizeConversations(all: Conversation[], received: Conversation[]) {
  const receivedIds = new Set(received.map(({ id }) => id));
  return [
    ...all.filter(({ id }) => !receivedIds.has(id)),
    ...newestOf(all, received).filter(({ isPermanentlyDeleted }) => !isPermanentlyDeleted),
  ];
}

/** While a reply is under way, the hub may tell something newer. */
function newestOf(all: Conversation[], received: Conversation[]) {
  const heldById = new Map(all.map(held => [held.id, held]));
  return received.map(record => {
    const held = heldById.get(record.id);
    if (!held) return record;
    const newer = isNewer(held, record) ? held : record;
    const lastIndexNumber = Math.max(held.lastIndexNumber ?? 0, record.lastIndexNumber ?? 0);
    return newer.lastIndexNumber === lastIndexNumber ? newer : new Conversation({ ...newer, lastIndexNumber });
  });
}

/** Times are whole seconds: within one, more messages mean later. */
function isNewer(held: Conversation, received: Conversation) {
  const lead = (held.updateTime ?? 0) - (received.updateTime ?? Infinity);
  if (lead) return lead > 0;
  return !received.isPermanentlyDeleted && (held.lastIndexNumber ?? 0) > (received.lastIndexNumber ?? 0);
}
