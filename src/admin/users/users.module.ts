import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { UserAccessRequestsState } from './data/user-access-requests.state';
import { UsersState } from './data/users.state';
import { UserCreationService } from './page/user-creation.service';
import { UsersRoutingModule } from './users-routing.module';
import { MassUploadModule } from '~/admin/mass-upload/mass-upload.module';
import { GenerateOperationsInfoModule } from '~/shared/toolbars/generate-operations-info.module';

@NgModule({
  imports: [GenerateOperationsInfoModule, MassUploadModule, UsersRoutingModule],
  providers: [UserCreationService, provideStates([UsersState, UserAccessRequestsState])],
})
export class UsersModule {}
