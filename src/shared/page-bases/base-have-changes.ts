import { Directive, type OnDestroy, type OnInit, inject } from '@angular/core';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import { askBeforeUnload } from './ask-before-unload';
import type { EditPage } from './unsaved-changes.guard';
import * as HaveChangesActions from '~/core/layout/have-changes.actions';
import { BaseComponent } from '~/core/store/base.component';

/** An editing page that the team switcher asks before it changes the team. */
@Directive()
export abstract class BaseHaveChanges extends BaseComponent implements EditPage, OnInit, OnDestroy {
  protected readonly store = inject(Store);
  protected readonly actions$ = inject(Actions);

  constructor() {
    super();
    askBeforeUnload(this);
    this.subscriptions.push(
      this.actions$
        .pipe(ofActionDispatched(HaveChangesActions.SetRequestedTeamId))
        .subscribe(() => this.store.dispatch(new HaveChangesActions.SetupIsHaveChanges(this.haveChanges()))),
    );
  }

  ngOnInit() {
    this.store.dispatch(new HaveChangesActions.SetIsEditComponent(true));
  }

  override ngOnDestroy() {
    this.store.dispatch([
      new HaveChangesActions.SetIsEditComponent(false),
      new HaveChangesActions.SetIsDisableGuard(false),
    ]);
    super.ngOnDestroy();
  }

  haveChanges() {
    return false;
  }
}
