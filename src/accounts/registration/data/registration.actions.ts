import type { RegistrationInvite } from '~/accounts/data/registration-invite';

export class GetRegistrationInvite {
  static readonly type = '[Registration] Get registration invite';
  constructor(readonly guid: string) {}
}

export class Register {
  static readonly type = '[Registration] Register';
  constructor(readonly registrationInvite: RegistrationInvite) {}
}

export class ConfirmRegistrationInvite {
  static readonly type = '[Registration] Confirm registration invite';
  constructor(readonly payload: RegistrationInvite) {}
}
