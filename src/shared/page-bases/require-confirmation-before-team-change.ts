import { inject } from '@angular/core';
import { OpenEditors } from './open-editors';
import { withoutChangesWhileDetached } from './without-changes-while-detached';
import type { EditPage } from './edit-page';

/**
 * Asks for confirmation before a change of the team discards the page's edits, as long as the calling component exists.
 */
export function requireConfirmationBeforeTeamChange(page: EditPage) {
  inject(OpenEditors).registerEditor(withoutChangesWhileDetached(page));
}
