import { BaseModel } from '~/core/models/base-model';

/** An invitation to a team, for an email address without an account. */
export class RegistrationInvite extends BaseModel {
  guid?: string;
  email!: string;
  programId!: number;

  password?: string;
  confirmPassword?: string;
  /** Email of an existing account, if the user accepts the invitation with that instead of creating a new account. */
  existEmail?: string;

  constructor(record?: Partial<RegistrationInvite>) {
    super(record);
  }
}
