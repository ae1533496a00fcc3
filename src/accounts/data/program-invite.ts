import type { PersonProgramStatus } from '~/core/enums/people';
import { BaseModel } from '~/core/models/base-model';

/** An invitation to a team, for a person who already has an account. */
export class ProgramInvite extends BaseModel {
  guid?: string;
  email!: string;
  programName!: string;
  photo?: string;
  role!: string;
  personProgramStatus!: PersonProgramStatus;
  /** Whether the user has entered the correct password of the account. */
  isVerified?: boolean;
  /** Sent by the server after a correct password. Later requests contain this token instead of the password. */
  token?: string;

  password?: string;
  declineMessages?: string;

  constructor(record?: Partial<ProgramInvite>) {
    super(record);
  }
}
