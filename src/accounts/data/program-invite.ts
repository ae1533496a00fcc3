import type { PersonProgramStatus } from '~/core/enums/people';
import { BaseModel } from '~/core/models/base-model';

/** An invitation to a team, for somebody who has an account. It goes back to the server with all that it holds. */
export class ProgramInvite extends BaseModel {
  guid?: string;
  email!: string;
  programName!: string;
  photo?: string;
  role!: string;
  personProgramStatus!: PersonProgramStatus;
  /** The server has accepted the account's password for this invitation. */
  isVerified?: boolean;
  /** Comes with that yes, and stands in for the password from then on. */
  token?: string;

  password?: string;
  declineMessages?: string;

  constructor(record?: Partial<ProgramInvite>) {
    super(record);
  }
}
