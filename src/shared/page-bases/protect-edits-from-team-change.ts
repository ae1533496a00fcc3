import { inject } from '@angular/core';
import { OpenEditors } from './open-editors';
import { ignoreChangesOfDetachedPage } from './ignore-changes-of-detached-page';
import type { EditPage } from './edit-page';

/**
 * Asks for confirmation before a change of the team discards the page's edits, as long as the calling component exists.
 */
export function protectEditsFromTeamChange(page: EditPage) {
  inject(OpenEditors).registerEditor(ignoreChangesOfDetachedPage(page));
}
