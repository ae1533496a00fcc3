import { createSelector } from '@ngxs/store';
import { RegistrationState } from './registration.state';

export class RegistrationSelectors {
  static readonly registrationInvite = createSelector([RegistrationState.registrationInvite], invite => invite);
}
