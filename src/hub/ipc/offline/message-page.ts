import type { StoredRecord } from './offline-database';

/** Which of a conversation's messages a request asks for. */
export interface MessagePage {
  /** The query parameters that hold the index numbers between which the messages lie. */
  after?: string;
  before?: string;
  isNewestFirst?: boolean;
}

/** Picks from a conversation's messages what the server would answer. */
export function pickPage(
  messages: StoredRecord[],
  { after, before, isNewestFirst }: MessagePage,
  query: URLSearchParams,
) {
  const from = after ? Number(query.get(after)) : -Infinity;
  const to = before ? Number(query.get(before)) : Infinity;
  const limit = Number(query.get('maxVisibleMessages') ?? Infinity);
  return messages
    .filter(({ indexNumber }) => indexNumber > from && indexNumber < to)
    .sort((one, other) => (one.indexNumber - other.indexNumber) * (isNewestFirst ? -1 : 1))
    .slice(0, limit);
}
