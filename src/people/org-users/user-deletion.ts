import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { catchError, ignoreElements, switchMap, throwError } from 'rxjs';
import { OwnerRefusal } from './data/owner-refusal';
import { injectPersonDeletion } from '~/shared/people/person-deletion';

/** Gives a function that asks, dispatches the deletion of so many users, and says why an owner stays. */
export function injectUserDeletion() {
  const store = inject(Store);
  const deletion = injectPersonDeletion();
  return (action: object, length: number) =>
    deletion.confirm(length).pipe(
      switchMap(() => store.dispatch(action)),
      catchError(failure =>
        failure instanceof OwnerRefusal ? deletion.refuseOwner().pipe(ignoreElements()) : throwError(() => failure),
      ),
    );
}
