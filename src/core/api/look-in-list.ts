import { type Observable, map } from 'rxjs';
import type { Creation } from './single-creation';

/** Looks for the lost record in a list. `search` reads all that could be taken for the sent one. */
export function lookInList<Sent, Item extends { id: number }>(
  record: Sent,
  search: (sent: Sent) => Observable<readonly Item[] | null>,
  isSought: (item: Item, lost: Sent) => boolean,
): Pick<Creation<Sent, Item>, 'knownIds' | 'find'> {
  return {
    knownIds: () => search(record).pipe(map(items => (items ?? []).map(({ id }) => id))),
    find: (lost, isNew) => search(lost).pipe(map(items => items?.find(item => isNew(item) && isSought(item, lost)))),
  };
}

export function hasNameOf(item: { name: string }, lost: { name: string }) {
  return item.name.trim() === lost.name.trim();
}
