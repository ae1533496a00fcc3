import type { Store, TypedSelector } from '@ngxs/store';
import type { EventAssignData } from '../../data/open-event/event-assign-result';
import { createDeferredAssigneePickerData } from '~/shared/assign/assignment-selectors';

/** Creates the input of the sheet for an event's participants. The team's members and groups may still be loading. */
export function createAssignSheetData(
  store: Store,
  chosen: TypedSelector<Omit<EventAssignData, 'showExternalUsers'>>,
  showExternalUsers: boolean,
): EventAssignData {
  const { externalUsers } = store.selectSnapshot(chosen);
  return { ...createDeferredAssigneePickerData(store, chosen), externalUsers, showExternalUsers };
}
