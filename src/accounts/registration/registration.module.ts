import { NgModule } from '@angular/core';
import { RouterModule, mapToResolve } from '@angular/router';
import { NgxsModule } from '@ngxs/store';
import { RegistrationState } from './data/registration.state';
import { RegistrationInviteResolver } from './registration-invite.resolver';
import { RegistrationComponent } from './registration.component';
import { LoginState } from '~/accounts/login/login.state';

@NgModule({
  imports: [
    NgxsModule.forFeature([LoginState, RegistrationState]),
    RouterModule.forChild([
      {
        path: '',
        component: RegistrationComponent,
        data: { pagePer: 'guid' },
        resolve: { registrationInvite: mapToResolve(RegistrationInviteResolver) },
      },
    ]),
  ],
})
export class RegistrationModule {}
