import { ReadMessageContacts } from '~/core/models/read-message-contacts';

/**
 * Returns who has read a message, without its sender. The server counts all members as possible readers, so the sender
 * and the user are subtracted from that number.
 */
export function getReadStatusOfOtherMembers(
  reply: ReadMessageContacts | null,
  senderId: number,
  userId: number | null,
) {
  const excludedCount = senderId === userId ? 1 : 2;
  return new ReadMessageContacts({
    readMessagePersonIds: reply?.readMessagePersonIds?.filter(id => id !== senderId) ?? [],
    personsCanReadMessageCount: Math.max(0, (reply?.personsCanReadMessageCount ?? 0) - excludedCount),
  });
}
