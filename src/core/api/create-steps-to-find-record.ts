import { type Observable, map } from 'rxjs';
import type { CreationSteps } from './retry-safe-creation';

/**
 * Creates the steps that find a new record on the server if the response to its creation was lost.
 *
 * @param search Loads the server's list, or at least all items that could be mistaken for the given record.
 * @param isSameRecord Whether a new item in the list is the record that was sent.
 * @param loadedList The complete list, if the page has already loaded it. No request for the existing ids is needed
 * then.
 */
export function createStepsToFindRecord<Sent, Item extends { id: number }>(
  record: Sent,
  search: (sent: Sent) => Observable<readonly Item[] | null>,
  isSameRecord: (item: Item, lost: Sent) => boolean,
  loadedList?: readonly { id: number }[],
): Pick<CreationSteps<Sent, Item>, 'readExistingIds' | 'findOnServer'> {
  const getIds = (items: readonly { id: number }[] | null) => (items ?? []).map(({ id }) => id);
  return {
    readExistingIds: () => (loadedList ? getIds(loadedList) : search(record).pipe(map(getIds))),
    findOnServer: (lost, isNew) =>
      search(lost).pipe(map(items => items?.find(item => isNew(item) && isSameRecord(item, lost)))),
  };
}

export function hasSameName(item: { name: string }, lost: { name: string }) {
  return item.name.trim() === lost.name.trim();
}
