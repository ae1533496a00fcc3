import { FormValidators } from '~/shared/validators/form-validators';

/** For the address of somebody new, who may have none. */
export function newUserEmailValidators(emailsInTeam: (string | null)[]) {
  return [FormValidators.emailValidator(), FormValidators.emailExistValidator(emailsInTeam)];
}

export const newUserEmailMessages = {
  emailExistError: 'DIALOGS.EMAIL_ALREADY_EXISTS',
  duplicateError: 'DIALOGS.EMAIL_REPEATABLE',
};

/** The positions at which an address that comes again stands for the first time. */
export function firstOfRepeated(emails: (string | null | undefined)[]) {
  const keys = emails.map(email => email?.toLowerCase());
  return new Set(keys.flatMap((key, index) => (key && keys.indexOf(key) < index ? [keys.indexOf(key)] : [])));
}
