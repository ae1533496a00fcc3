import { inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { startStoringUnsavedWork } from './start-storing-unsaved-work';
import type { EditPage } from './edit-page';
import { CurrentUserState } from '~/core/session/current-user.state';
import { UnsavedWorkStorage } from '~/core/session/unsaved-work-storage';

/**
 * Stores the unsaved edits of a page, so that they survive a crash or the end of the session. The returned function
 * removes the stored edits from the storage and returns them, so that the page can restore them when it opens again.
 *
 * `readEdits` returns the content of the page's form, and `place` identifies the page within the team.
 */
export function startStoringPageEdits<Work>(page: EditPage, place: string, readEdits: () => Work): () => Work | null {
  const store = inject(Store);
  const getOpenTeamId = () => store.selectSnapshot(CurrentUserState.currentTeamId);
  const teamId = getOpenTeamId();
  // If the team changes during a save, the save is lost, so the edits don't count as sent.
  const isSent = () => !!page.isSaving?.() && getOpenTeamId() === teamId;
  startStoringUnsavedWork(() => (page.haveChanges() ? [{ teamId, place, work: readEdits(), isSent: isSent() }] : []));
  return () => UnsavedWorkStorage.takeUnsavedWork<Work>({ teamId, place });
}
