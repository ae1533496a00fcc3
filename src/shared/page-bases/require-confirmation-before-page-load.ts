import { inject } from '@angular/core';
import { type EditPage, getUnsavedWorkKind } from './edit-page';
import { withoutChangesWhileDetached } from './without-changes-while-detached';
import { PageExitService } from '~/core/navigation/page-exit.service';

/** Asks for confirmation before the browser discards the page's edits by reloading the page or loading another one. */
export function requireConfirmationBeforePageLoad(page: EditPage) {
  const attachedPage = withoutChangesWhileDetached(page);
  inject(PageExitService).requireConfirmation('edits', () => getUnsavedWorkKind(attachedPage) === 'edits');
}
