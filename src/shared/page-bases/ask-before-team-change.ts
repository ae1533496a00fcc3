import { inject } from '@angular/core';
import { OpenEditors } from './open-editors';
import { standingPage } from './standing-page';
import type { EditPage } from './page-loss';

/** Has the team switcher ask before it throws the page's edits away, as long as the calling component lives. */
export function askBeforeTeamChange(page: EditPage) {
  inject(OpenEditors).add(standingPage(page));
}
