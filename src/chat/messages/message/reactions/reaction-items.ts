import { findContact } from '~/chat/data/rules/known-contacts';
import { MessageReactionKind } from '~/core/enums/chat';
import type { Contact } from '~/core/models/contact';
import type { MessageReaction } from '~/core/models/message-reaction';

export interface ReactionItem {
  react: MessageReactionKind;
  emoji: string;
  label: string;
}

const usersReactionLimit = 10;

export const reactionItems: readonly ReactionItem[] = [
  { react: MessageReactionKind.ThumbsUp, emoji: '👍', label: 'CHAT.REACTIONS.THUMBS_UP' },
  { react: MessageReactionKind.ThumbsDown, emoji: '👎', label: 'CHAT.REACTIONS.THUMBS_DOWN' },
  { react: MessageReactionKind.GrinningFace, emoji: '😃', label: 'CHAT.REACTIONS.GRINNING_FACE' },
  { react: MessageReactionKind.Heart, emoji: '❤️', label: 'CHAT.REACTIONS.HEART' },
  { react: MessageReactionKind.FrowningFace, emoji: '🙁', label: 'CHAT.REACTIONS.FROWNING_FACE' },
];

/** Returns each reaction to a message with its count, the names of the first users and the number of the others. */
export function summariseReactions(reactions: readonly MessageReaction[], contacts: readonly Contact[]) {
  const oldestFirst = reactions.toSorted((a, b) => (a.updateTime ?? 0) - (b.updateTime ?? 0));
  return reactionItems.flatMap(item => {
    const given = oldestFirst.filter(({ react }) => react === item.react);
    if (!given.length) return [];
    const names = given
      .slice(0, usersReactionLimit)
      .flatMap(({ personId }) => findContact(contacts, personId)?.name ?? []);
    return { ...item, count: given.length, names, others: Math.max(0, given.length - usersReactionLimit) };
  });
}
