import { inject } from '@angular/core';
import { type EditPage, getUnsavedWorkKind } from './edit-page';
import { ignoreChangesOfDetachedPage } from './ignore-changes-of-detached-page';
import { PageExitService } from '~/core/navigation/page-exit.service';

/** Asks for confirmation before the browser discards the page's edits by reloading the page or loading another one. */
export function protectEditsFromPageLoad(page: EditPage) {
  const attachedPage = ignoreChangesOfDetachedPage(page);
  inject(PageExitService).requireConfirmation('edits', () => getUnsavedWorkKind(attachedPage) === 'edits');
}
