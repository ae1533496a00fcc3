import { NgModule } from '@angular/core';
import { RouterModule, mapToResolve } from '@angular/router';
import { NgxsModule } from '@ngxs/store';
import { ConfirmInvitationComponent } from './confirm-invitation.component';
import { InvitationState } from './data/invitation.state';
import { DeclineInvitationComponent } from './decline-invitation.component';
import { ProgramInviteResolver } from './program-invite.resolver';
import { InvitationRoute } from '~/core/enums/routes';

const page = { data: { pagePer: 'guid' }, resolve: { programInvite: mapToResolve(ProgramInviteResolver) } };

@NgModule({
  imports: [
    NgxsModule.forFeature([InvitationState]),
    RouterModule.forChild([
      { path: `${InvitationRoute.Confirm}/:guid`, component: ConfirmInvitationComponent, ...page },
      { path: `${InvitationRoute.Decline}/:guid`, component: DeclineInvitationComponent, ...page },
      { path: '**', redirectTo: '/login' },
    ]),
  ],
})
export class InvitationModule {}
