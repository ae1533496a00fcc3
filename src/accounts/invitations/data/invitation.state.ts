import { Injectable, inject } from '@angular/core';
import { Navigate } from '@ngxs/router-plugin';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { type Observable, filter, tap } from 'rxjs';
import { initialStep } from './invitation-rules';
import * as InvitationActions from './invitation.actions';
import { InvitationStep } from './invitation.enums';
import type { ProgramInvite } from '~/accounts/data/program-invite';
import { RegistrationUserApiService } from '~/accounts/data/registration-user-api.service';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';
import { AppConstants } from '~/core/build/app-constants';
import { PersonProgramStatus } from '~/core/enums/people';

export interface InvitationStateModel {
  programInvite: ProgramInvite | null;
  currentStep: InvitationStep | null;
}

type Context = StateContext<InvitationStateModel>;

@State<InvitationStateModel>({ name: 'invitationState', defaults: { programInvite: null, currentStep: null } })
@Injectable()
export class InvitationState {
  private readonly api = inject(RegistrationUserApiService);
  private readonly failures = inject(Failures);

  @Selector()
  static programInvite({ programInvite }: InvitationStateModel) {
    return programInvite;
  }

  @Selector()
  static currentStep({ currentStep }: InvitationStateModel) {
    return currentStep;
  }

  @Action(InvitationActions.GetProgramInvite, { cancelUncompleted: true })
  load({ patchState }: Context, { guid }: InvitationActions.GetProgramInvite) {
    return this.api.getProgramInvite(guid).pipe(tap(programInvite => patchState({ programInvite })));
  }

  @Action(InvitationActions.ChangeCurrentStep)
  changeStep({ patchState }: Context, { currentStep }: InvitationActions.ChangeCurrentStep) {
    patchState({ currentStep });
  }

  @Action(InvitationActions.SetInitialConfirmInvitationStep)
  startConfirming(context: Context) {
    return start(context, InvitationStep.Congratulation);
  }

  @Action(InvitationActions.SetInitialDeclineInvitationStep)
  startDeclining(context: Context) {
    return start(context, InvitationStep.Collision);
  }

  @Action(InvitationActions.ConfirmInvitation)
  confirm(context: Context, { invitation }: InvitationActions.ConfirmInvitation) {
    return this.keep(context, this.api.confirmInvitation(invitation), verified => {
      if (verified.personProgramStatus !== PersonProgramStatus.Active) return;
      context.dispatch(new InvitationActions.ChangeCurrentStep(InvitationStep.Congratulation));
    });
  }

  @Action(InvitationActions.VerifyUser, { cancelUncompleted: true })
  verify(context: Context, { programInvite }: InvitationActions.VerifyUser) {
    const { programInvite: shown } = context.getState();
    // Another page of the same invitation begins anew.
    const reply = this.api.verifyUser(programInvite).pipe(filter(() => context.getState().programInvite === shown));
    return this.keep(context, reply, () =>
      context.dispatch(new InvitationActions.ChangeCurrentStep(InvitationStep.ProvideReason)),
    );
  }

  @Action(InvitationActions.DeclineInvitation)
  decline(_: Context, { programInvite }: InvitationActions.DeclineInvitation) {
    return this.api.declineInvitation(programInvite).pipe(this.failures.say());
  }

  /** The open page answers a stored reply with its initial step at once; a step that is set after it stands. */
  private keep(
    { getState, patchState }: Context,
    reply: Observable<ProgramInvite | null>,
    onVerified: (invite: ProgramInvite) => void,
  ) {
    return reply.pipe(
      this.failures.say(),
      whileSame(() => getState().programInvite?.guid),
      tap(programInvite => {
        patchState({ programInvite });
        if (programInvite?.isVerified) onVerified(programInvite);
      }),
    );
  }
}

function start({ getState, dispatch }: Context, forMember: InvitationStep) {
  const { programInvite } = getState();
  return dispatch(
    programInvite
      ? new InvitationActions.ChangeCurrentStep(initialStep(programInvite, forMember))
      : new Navigate([AppConstants.loginRoute]),
  );
}
