import { type MessagePage, pickPage } from './message-page';
import type { OfflineDatabase, StoredRecord } from './offline-database';

/**
 * Reads little more than the page itself, however long the conversation is: the server numbers messages
 * in the order of their ids. Where what was read shows another order, the whole conversation is sorted.
 */
export async function readMessagePage(database: OfflineDatabase, conversationId: number, page: MessagePage) {
  const { store } = database.transaction('messages');
  const conversation = store.index('conversationId');
  const ids = await conversation.getAllKeys(conversationId);

  const seen: StoredRecord[] = []; // by place, with gaps
  const look = async (place: number) => (seen[place] ??= (await store.get(ids[place]))!);
  const findPlace = async (indexNumber: number) => {
    let [start, end] = [0, ids.length];
    while (start < end) {
      const middle = Math.floor((start + end) / 2);
      if ((await look(middle)).indexNumber < indexNumber) start = middle + 1;
      else end = middle;
    }
    return start;
  };
  let [start, end] = await Promise.all([findPlace(page.after + 1), findPlace(page.before)]);
  if (page.isNewestFirst) start = Math.max(start, end - page.limit);
  else end = Math.min(end, start + page.limit);
  // Of two messages sent at once, one may lie just outside: the page's neighbours tell.
  const first = Math.max(start - 1, 0);
  await Promise.all(ids.slice(first, end + 1).map((_, offset) => look(first + offset)));

  const messages = Object.values(seen);
  return pickPage(isInOrder(messages) ? messages : await conversation.getAll(conversationId), page);
}

function isInOrder(messages: StoredRecord[]) {
  return messages.every(({ indexNumber }, place) => !place || messages[place - 1].indexNumber < indexNumber);
}
