import type { Store, TypedSelector } from '@ngxs/store';
import type { EventAssignData } from '../../data/open-event/event-assign-result';
import { createAssigneePickerData } from '~/shared/assign/assignment-selectors';

/**
 * Creates the data of the sheet in which the user chooses the participants of an event. The sheet can open before the
 * team's members and groups have loaded.
 */
export function createParticipantPickerData(
  store: Store,
  selectParticipants: TypedSelector<Omit<EventAssignData, 'showExternalUsers'>>,
  showExternalUsers: boolean,
): EventAssignData {
  // Unlike the members and groups, the guests are already in the store.
  const { externalUsers } = store.selectSnapshot(selectParticipants);
  return { ...createAssigneePickerData(store, selectParticipants), externalUsers, showExternalUsers };
}
