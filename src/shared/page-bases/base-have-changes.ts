import { Directive, inject } from '@angular/core';
import { Actions, Store } from '@ngxs/store';
import { askBeforeTeamChange } from './ask-before-team-change';
import { askBeforeUnload } from './ask-before-unload';
import type { EditPage } from './page-loss';
import { BaseComponent } from '~/core/store/base.component';

/** An editing page that the team switcher asks before it changes the team. */
@Directive()
export abstract class BaseHaveChanges extends BaseComponent implements EditPage {
  protected readonly store = inject(Store);
  protected readonly actions$ = inject(Actions);
  readonly isSaving?: () => boolean;

  constructor() {
    super();
    askBeforeUnload(this);
    askBeforeTeamChange(this);
  }

  haveChanges() {
    return false;
  }
}
