import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngxs/store';
import { filter, fromEvent, map, merge, of, take, tap } from 'rxjs';
import type { EditPage } from './unsaved-changes.guard';
import { AppConstants } from '~/core/build/app-constants';
import { UnsavedChangesDialogService } from '~/core/dialogs/unsaved-changes-dialog.service';
import { SetIsDisableGuard } from '~/core/layout/have-changes.actions';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { PageExitService } from '~/core/navigation/page-exit.service';
import { CurrentUserState } from '~/core/session/current-user.state';

/**
 * Asks when a page load would throw edits away: by our dialog for our own buttons, by the browser's for a reload or
 * a closed tab; not after the end of the session.
 */
export function askBeforeUnload(page: EditPage) {
  const store = inject(Store);
  const dialog = inject(UnsavedChangesDialogService);
  const mustAsk = () =>
    page.haveChanges() &&
    !store.selectSnapshot(HaveChangesState.isGuardDisabled) &&
    !!store.selectSnapshot(CurrentUserState.user);
  const ask = () =>
    dialog.showUnsavedChangesDialog().pipe(
      map(Boolean),
      tap(isDiscarded => isDiscarded && holdAnswer(store)),
    );
  inject(PageExitService).askFirst(() => (mustAsk() ? ask() : of(true)));

  // The desktop shell would stay on the page without a word.
  if (AppConstants.isDesktopShell) return;
  fromEvent(window, 'beforeunload')
    .pipe(filter(mustAsk), takeUntilDestroyed())
    .subscribe(event => event.preventDefault());
}

/** The load may not come, as without a network: whoever works on is asked anew. */
function holdAnswer(store: Store) {
  store.dispatch(new SetIsDisableGuard(true));
  merge(...['pointerdown', 'keydown'].map(type => fromEvent(window, type, { capture: true })))
    .pipe(take(1))
    .subscribe(() => store.dispatch(new SetIsDisableGuard(false)));
}
