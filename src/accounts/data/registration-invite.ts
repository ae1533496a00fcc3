import { BaseModel } from '~/core/models/base-model';

/** An invitation to a team, for an address without an account. It goes back to the server with all that it holds. */
export class RegistrationInvite extends BaseModel {
  guid?: string;
  email!: string;
  programId!: number;

  password?: string;
  confirmPassword?: string;
  /** The account that takes the invitation, in place of a new one. */
  existEmail?: string;

  constructor(record?: Partial<RegistrationInvite>) {
    super(record);
  }
}
