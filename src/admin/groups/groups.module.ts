import { NgModule } from '@angular/core';
import { RouterModule, mapToCanDeactivate } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { GroupState } from './data/group.state';
import { GroupsListState } from './data/groups-list.state';
import { GroupsRoute } from './data/groups-route';
import { GroupsViewState } from './data/groups-view.state';
import { resolveGroup, resolveGroups, resolveNewGroup } from './data/groups.resolvers';
import { GroupsViewComponent } from './overview/groups-view.component';
import { GroupCreateComponent } from './page/group-create.component';
import { GroupEditComponent } from './page/group-edit.component';
import { GroupViewComponent } from './page/group-view.component';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';

const canDeactivate = mapToCanDeactivate([UnsavedChangesGuard]);

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', pathMatch: 'full', component: GroupsViewComponent, resolve: { groups: resolveGroups } },
      { path: `${GroupsRoute.GroupView}/:id`, component: GroupViewComponent, resolve: { group: resolveGroup('view') } },
      {
        path: `${GroupsRoute.GroupEdit}/:id`,
        component: GroupEditComponent,
        resolve: { group: resolveGroup('edit') },
        canDeactivate,
      },
      {
        path: `${GroupsRoute.GroupsCreate}/:kind`,
        component: GroupCreateComponent,
        resolve: { group: resolveNewGroup },
        canDeactivate,
      },
      { path: '**', redirectTo: '' },
    ]),
  ],
  providers: [provideStates([GroupsViewState, GroupsListState, GroupState])],
})
export class GroupsModule {}
