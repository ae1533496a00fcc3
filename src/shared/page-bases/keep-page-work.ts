import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { keepUnsavedWork } from './keep-unsaved-work';
import type { EditPage } from './page-loss';
import { CurrentUserState } from '~/core/session/current-user.state';
import { KeptWork } from '~/core/session/kept-work';

/**
 * For a page on which people work for long: `read` gives what its form holds, and `place` names it within the team.
 * The answer takes, once, what was left there unsaved: the page shows it as changed, or refuses what no longer fits.
 */
export function keepPageWork<Work>(page: EditPage, place: string, read: () => Work) {
  const store = inject(Store);
  const openTeamId = () => store.selectSnapshot(CurrentUserState.currentTeamId);
  const teamId = openTeamId();
  // A save doesn't outlive its team.
  const isSent = () => !!page.isSaving?.() && openTeamId() === teamId;
  keepUnsavedWork(() => (page.haveChanges() ? [{ teamId, place, work: read(), isSent: isSent() }] : []));
  return () => KeptWork.take<Work>({ teamId, place });
}
