import { NgModule } from '@angular/core';
import { RouterModule, mapToCanDeactivate } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { orgUserResolver } from './data/org-user.resolver';
import { OrgUserState } from './data/org-user.state';
import { OrgUsersState } from './data/org-users.state';
import { OrgUsersPageComponent } from './list/org-users-page.component';
import { OrgUserPageComponent } from './page/org-user-page.component';
import { ImageUploaderModule } from '~/files/image-field/image-uploader.module';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';
import { GenerateOperationsInfoModule } from '~/shared/toolbars/generate-operations-info.module';

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: OrgUsersPageComponent },
      {
        path: ':id',
        component: OrgUserPageComponent,
        resolve: { user: orgUserResolver },
        canDeactivate: mapToCanDeactivate([UnsavedChangesGuard]),
      },
    ]),
    GenerateOperationsInfoModule,
    ImageUploaderModule,
  ],
  providers: [provideStates([OrgUserState, OrgUsersState])],
})
export class OrgUsersModule {}
