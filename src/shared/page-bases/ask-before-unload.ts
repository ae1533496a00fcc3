import { inject } from '@angular/core';
import { type EditPage, findLoss } from './page-loss';
import { standingPage } from './standing-page';
import { PageExitService } from '~/core/navigation/page-exit.service';

/** Asks when a page load would throw edits away. */
export function askBeforeUnload(page: EditPage) {
  const standing = standingPage(page);
  inject(PageExitService).askFirst('edits', () => findLoss(standing) === 'edits');
}
