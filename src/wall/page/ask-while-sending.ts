import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { filter, map, merge, of, take } from 'rxjs';
import { UnsavedChangesDialogService } from '~/core/dialogs/unsaved-changes-dialog.service';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { DashboardSelectors } from '~/wall/data/dashboard.selectors';

/** Says that a post is on its way. Once it has arrived there is nothing to ask; where it was refused the page stays. */
export function askWhileSending() {
  const store = inject(Store);
  const dialog = inject(UnsavedChangesDialogService);
  const hasUnsaved = () => store.selectSnapshot(DashboardSelectors.hasUnsavedPosts);
  const isSending = store.selectSnapshot(DashboardSelectors.isSending);
  // Whoever has more to lose is asked about that.
  if (!isSending || hasUnsaved() || store.selectSnapshot(HaveChangesState.isGuardDisabled)) return of(true);
  const end = store.select(DashboardSelectors.isSending).pipe(
    filter(isSending => !isSending),
    map(() => !hasUnsaved()),
  );
  return merge(dialog.ask('post').pipe(map(Boolean)), end).pipe(take(1));
}
