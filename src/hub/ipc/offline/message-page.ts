import type { StoredRecord } from './offline-database';

/** Which of a conversation's messages a request asks for: some of those between two index numbers. */
export interface MessagePage {
  after: number;
  before: number;
  limit: number;
  isNewestFirst: boolean;
}

export function pickPage(messages: StoredRecord[], { after, before, limit, isNewestFirst }: MessagePage) {
  return messages
    .filter(({ indexNumber }) => indexNumber > after && indexNumber < before)
    .sort((one, other) => (one.indexNumber - other.indexNumber) * (isNewestFirst ? -1 : 1))
    .slice(0, limit);
}
