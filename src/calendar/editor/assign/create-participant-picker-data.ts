import type { Store, TypedSelector } from '@ngxs/store';
import type { EventAssignData } from '../../data/open-event/event-assign-result';
import { createAssigneePickerData } from '~/shared/assign/assignment-selectors';

/** Creates the data of the sheet in which the user chooses the participants of an event. */
export function createParticipantPickerData(
  store: Store,
  selectParticipants: TypedSelector<Omit<EventAssignData, 'showExternalUsers'>>,
  showExternalUsers: boolean,
): EventAssignData {
  // The guests are already in the store, while members and groups may still be loading.
  const { externalUsers } = store.selectSnapshot(selectParticipants);
  return { ...createAssigneePickerData(store, selectParticipants), externalUsers, showExternalUsers };
}
