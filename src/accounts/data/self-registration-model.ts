export interface SelfRegistrationModel {
  email: string;
  password: string;
  confirmPassword: string;
  /** The captcha's token; empty from phones. */
  recaptcha: string;
  firstName: string;
  lastName: string;
  phoneNumber: string;
}
