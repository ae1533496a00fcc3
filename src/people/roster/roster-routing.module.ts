import { NgModule, inject } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToCanDeactivate } from '@angular/router';
import { Store } from '@ngxs/store';
import { map } from 'rxjs';
import { LoadPersons } from './data/roster.actions';
import { RosterSelectors } from './data/roster.selectors';
import { RosterPageComponent } from './page/roster-page.component';
import { FeatureKind } from '~/core/enums/features';
import { FeatureAccessGuard } from '~/frame/guards/feature-access.guard';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';

/** Loads the roster, and emits its rows. */
function personRoster() {
  const store = inject(Store);
  return store.dispatch(new LoadPersons()).pipe(map(() => store.selectSnapshot(RosterSelectors.persons)));
}

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: RosterPageComponent,
        data: { primaryMenuItem: FeatureKind.Roster },
        canActivate: mapToCanActivate([FeatureAccessGuard]),
        canDeactivate: mapToCanDeactivate([UnsavedChangesGuard]),
        resolve: { personRoster },
      },
    ]),
  ],
  providers: [UnsavedChangesGuard],
})
export class RosterRoutingModule {}
