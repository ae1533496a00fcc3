import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import type { EditPage } from './unsaved-changes.guard';
import * as HaveChangesActions from '~/core/layout/have-changes.actions';

/** Has the team switcher ask before it throws the page's edits away, as long as the calling component lives. */
export function askBeforeTeamChange(page: EditPage) {
  const store = inject(Store);
  store.dispatch(new HaveChangesActions.SetIsEditComponent(true));
  inject(Actions)
    .pipe(ofActionDispatched(HaveChangesActions.SetRequestedTeamId), takeUntilDestroyed())
    .subscribe(() => store.dispatch(new HaveChangesActions.SetupIsHaveChanges(page.haveChanges())));
  inject(DestroyRef).onDestroy(() =>
    store.dispatch([new HaveChangesActions.SetIsEditComponent(false), new HaveChangesActions.SetIsDisableGuard(false)]),
  );
}
