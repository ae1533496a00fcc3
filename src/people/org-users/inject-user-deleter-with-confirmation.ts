import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { catchError, ignoreElements, switchMap, throwError } from 'rxjs';
import { OwnerDeletionError } from './data/owner-deletion-error';
import type { Person } from '~/core/models/person';
import { injectPersonDeletionDialogs } from '~/shared/people/inject-person-deletion-dialogs';

/** Returns a function that asks for confirmation, deletes users, and shows a message if one of them owns a team. */
export function injectUserDeleterWithConfirmation() {
  const store = inject(Store);
  const deletionDialogs = injectPersonDeletionDialogs();
  return (action: object, users: readonly Pick<Person, 'firstName' | 'lastName' | 'email'>[]) =>
    deletionDialogs.confirm(users).pipe(
      switchMap(() => store.dispatch(action)),
      catchError(failure => {
        if (!(failure instanceof OwnerDeletionError)) return throwError(() => failure);
        return deletionDialogs.refuseOwner().pipe(ignoreElements());
      }),
    );
}
