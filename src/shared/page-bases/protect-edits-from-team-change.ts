import { inject } from '@angular/core';
import { OpenEditors } from './open-editors';
import { ignoreChangesOfDetachedPage } from './ignore-changes-of-detached-page';
import type { EditPage } from './edit-page';

/** Asks for confirmation before the user switches to another team and loses the edits of this page. */
export function protectEditsFromTeamChange(page: EditPage) {
  inject(OpenEditors).registerEditor(ignoreChangesOfDetachedPage(page));
}
