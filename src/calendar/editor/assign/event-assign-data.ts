import type { Store, TypedSelector } from '@ngxs/store';
import type { EventAssignData } from '../../data/open-event/event-assign-result';
import { tilesToCome } from '~/shared/assign/assignment-selectors';

/** For the sheet in which an event's people are chosen, who may still be loading. */
export function getAssignData(
  store: Store,
  chosen: TypedSelector<Omit<EventAssignData, 'showExternalUsers'>>,
  showExternalUsers: boolean,
): EventAssignData {
  const { externalUsers } = store.selectSnapshot(chosen);
  return { ...tilesToCome(store, chosen), externalUsers, showExternalUsers };
}
