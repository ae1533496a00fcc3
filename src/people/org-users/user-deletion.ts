import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { catchError, ignoreElements, switchMap, throwError } from 'rxjs';
import { OwnerRefusal } from './data/owner-refusal';
import { injectPersonDeletion } from '~/shared/people/person-deletion';

/** Gives a function that asks, dispatches the deletion of these users, and says why an owner stays. */
export function injectUserDeletion() {
  const store = inject(Store);
  const deletion = injectPersonDeletion();
  return (action: object, users: Parameters<typeof deletion.confirm>[0]) =>
    deletion.confirm(users).pipe(
      switchMap(() => store.dispatch(action)),
      catchError(failure =>
        failure instanceof OwnerRefusal ? deletion.refuseOwner().pipe(ignoreElements()) : throwError(() => failure),
      ),
    );
}
