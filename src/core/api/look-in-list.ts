import { type Observable, map } from 'rxjs';
import type { Creation } from './single-creation';

/**
 * Looks for the lost record in a list. `search` reads all that could be taken for the sent one, also before that is
 * sent, unless the page holds the `whole` list.
 */
export function lookInList<Sent, Item extends { id: number }>(
  record: Sent,
  search: (sent: Sent) => Observable<readonly Item[] | null>,
  isSought: (item: Item, lost: Sent) => boolean,
  whole?: readonly { id: number }[],
): Pick<Creation<Sent, Item>, 'knownIds' | 'find'> {
  const idsOf = (items: readonly { id: number }[] | null) => (items ?? []).map(({ id }) => id);
  return {
    knownIds: () => (whole ? idsOf(whole) : search(record).pipe(map(idsOf))),
    find: (lost, isNew) => search(lost).pipe(map(items => items?.find(item => isNew(item) && isSought(item, lost)))),
  };
}

export function hasNameOf(item: { name: string }, lost: { name: string }) {
  return item.name.trim() === lost.name.trim();
}
