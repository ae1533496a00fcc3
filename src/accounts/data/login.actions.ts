import type { SelfRegistrationModel } from './self-registration-model';

export class RedirectAfterSuccessLogin {
  static readonly type = '[Login] Redirect after success login';
}

export class SelfRegister {
  static readonly type = '[Login] Self register';
  constructor(readonly selfRegistrationModel: SelfRegistrationModel) {}
}
