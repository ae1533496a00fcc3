import { createSelector } from '@ngxs/store';
import type { Contact } from '~/core/models/contact';

/** No contact is held until the chat's slices are there. */
export class ContactsStateSelectors {
  static readonly all = createSelector([], (): Contact[] => []);
}
