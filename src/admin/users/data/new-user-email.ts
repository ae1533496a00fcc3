import { FormValidators } from '~/shared/validators/form-validators';

/** For the address of somebody new, who may have none. */
export function newUserEmailValidators(emailsInTeam: (string | null)[]) {
  return [FormValidators.emailValidator(), FormValidators.emailExistValidator(emailsInTeam)];
}

export const newUserEmailMessages = {
  emailExistError: 'DIALOGS.EMAIL_ALREADY_EXISTS',
  duplicateError: 'DIALOGS.EMAIL_REPEATABLE',
};
