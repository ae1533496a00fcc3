import type { InvitationStep } from './invitation.enums';
import type { ProgramInvite } from '~/accounts/data/program-invite';

export class GetProgramInvite {
  static readonly type = '[Invitation] Get program invite';
  constructor(readonly guid: string) {}
}

export class ChangeCurrentStep {
  static readonly type = '[Invitation] Change current step';
  constructor(readonly currentStep: InvitationStep) {}
}

export class SetInitialConfirmInvitationStep {
  static readonly type = '[Invitation] Set initial confirm invitation step';
}

export class ConfirmInvitation {
  static readonly type = '[Invitation] Confirm invitation';
  constructor(readonly invitation: ProgramInvite) {}
}

export class SetInitialDeclineInvitationStep {
  static readonly type = '[Invitation] Set initial decline invitation step';
}

export class VerifyUser {
  static readonly type = '[Invitation] Verify user';
  constructor(readonly programInvite: ProgramInvite) {}
}

export class DeclineInvitation {
  static readonly type = '[Invitation] Decline invitation';
  constructor(readonly programInvite: ProgramInvite) {}
}
