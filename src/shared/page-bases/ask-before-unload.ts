import { inject } from '@angular/core';
import { findLoss } from './page-loss';
import { standingPage } from './standing-page';
import type { EditPage } from './unsaved-changes.guard';
import { PageExitService } from '~/core/navigation/page-exit.service';

/** Asks when a page load would throw edits away. */
export function askBeforeUnload(page: EditPage) {
  const standing = standingPage(page);
  inject(PageExitService).askFirst('edits', () => findLoss(standing) === 'edits');
}
