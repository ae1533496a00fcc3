import { inject } from '@angular/core';
import { findLoss } from './page-loss';
import { standingPage } from './standing-page';
import type { EditPage } from './unsaved-changes.guard';
import { PageExitService } from '~/core/navigation/page-exit.service';

/** Asks when a page load would throw edits away, and also before a change of team while they are on their way. */
export function askBeforeUnload(page: EditPage) {
  const standing = standingPage(page);
  const exit = inject(PageExitService);
  exit.askFirst('edits', () => findLoss(standing) === 'edits');
  exit.askFirst('save', () => findLoss(standing) === 'save', { endsWithTeam: true });
}
