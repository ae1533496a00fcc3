import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { UserAccessRequestsState } from './data/user-access-requests.state';
import { UsersState } from './data/users.state';
import { UsersRoutingModule } from './users-routing.module';
import { MassUploadModule } from '~/admin/mass-upload/mass-upload.module';
import { GenerateOperationsInfoModule } from '~/shared/toolbars/generate-operations-info.module';

@NgModule({
  imports: [GenerateOperationsInfoModule, MassUploadModule, UsersRoutingModule],
  providers: [provideStates([UsersState, UserAccessRequestsState])],
})
export class UsersModule {}
