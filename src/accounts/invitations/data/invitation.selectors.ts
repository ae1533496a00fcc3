import { createSelector } from '@ngxs/store';
import { InvitationStep } from './invitation.enums';
import { InvitationState } from './invitation.state';

export class InvitationSelectors {
  static readonly programInvite = createSelector([InvitationState.programInvite], invite => invite);

  static readonly currentStep = createSelector([InvitationState.currentStep], step => step);

  static declineInvitationTitle(wasDeclinedTitle: string, declineTitle: string) {
    return createSelector([InvitationState.currentStep], step =>
      step === InvitationStep.Collision ? wasDeclinedTitle : declineTitle,
    );
  }
}
