import { ReadMessageContacts } from '~/core/models/read-message-contacts';

/** The server counts every member; the sender, and whoever asks, are no news. */
export function otherReaders(reply: ReadMessageContacts | null, senderId: number, userId: number | null) {
  const leftOut = senderId === userId ? 1 : 2;
  return new ReadMessageContacts({
    readMessagePersonIds: reply?.readMessagePersonIds?.filter(id => id !== senderId) ?? [],
    personsCanReadMessageCount: Math.max(0, (reply?.personsCanReadMessageCount ?? 0) - leftOut),
  });
}
