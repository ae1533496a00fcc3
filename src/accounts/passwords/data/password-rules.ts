import { FormControl, Validators } from '@angular/forms';
import { AppConstants } from '~/core/build/app-constants';
import { FormValidators } from '~/shared/validators/form-validators';

export const passwordLength = 8;

/** The two controls of every form in which a password is chosen by the three rules. */
export function newPasswordControls() {
  const password = new FormControl('', {
    nonNullable: true,
    validators: [
      Validators.required,
      Validators.minLength(passwordLength),
      FormValidators.patternContainsNumber(),
      FormValidators.patternContainsUppercase(),
    ],
  });
  const confirmPassword = new FormControl('', { nonNullable: true, validators: FormValidators.match(password) });
  return { password, confirmPassword };
}

/** The server has no code for a wrong current password, only words. */
export function namesOldPassword(error: string | null) {
  return !!error && (error.includes('old') || (AppConstants.isIOS && error.includes('password')));
}
