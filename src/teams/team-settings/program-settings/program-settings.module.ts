import { NgModule } from '@angular/core';
import { RouterModule, mapToCanDeactivate, mapToResolve } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { TeamLocationResolver, TeamStaffListResolver, TeamStaffResolver } from './data/program-settings.resolvers';
import { RoleProgramApprovalState } from './data/role-program-approval.state';
import { TeamLocationState } from './data/team-location.state';
import { TeamStaffInfoState } from './data/team-staff-info.state';
import { TeamStaffState } from './data/team-staff.state';
import { ProgramSettingsPageComponent } from './page/program-settings-page.component';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';
import { TemplatesResolver } from '~/teams/data/templates.resolver';

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: ProgramSettingsPageComponent,
        canDeactivate: mapToCanDeactivate([UnsavedChangesGuard]),
        resolve: {
          program: mapToResolve(TeamStaffResolver),
          programLocation: mapToResolve(TeamLocationResolver),
          programTemplates: mapToResolve(TemplatesResolver),
          staff: mapToResolve(TeamStaffListResolver),
        },
      },
    ]),
  ],
  providers: [provideStates([RoleProgramApprovalState, TeamLocationState, TeamStaffInfoState, TeamStaffState])],
})
export class ProgramSettingsModule {}
