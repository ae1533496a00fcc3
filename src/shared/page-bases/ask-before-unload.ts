import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngxs/store';
import { fromEvent } from 'rxjs';
import type { EditPage } from './unsaved-changes.guard';
import { AppConstants } from '~/core/build/app-constants';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { CurrentUserState } from '~/core/session/current-user.state';

/** Has the browser ask when a new page, or a closed tab, would throw edits away; not after the end of the session. */
export function askBeforeUnload(page: EditPage) {
  // The desktop shell would stay on the page without a word.
  if (AppConstants.isDesktopShell) return;
  const store = inject(Store);
  const isAnswered = () =>
    store.selectSnapshot(HaveChangesState.isGuardDisabled) || !store.selectSnapshot(CurrentUserState.user);
  fromEvent(window, 'beforeunload')
    .pipe(takeUntilDestroyed())
    .subscribe(event => {
      if (page.haveChanges() && !isAnswered()) event.preventDefault();
    });
}
