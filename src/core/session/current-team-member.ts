import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { ProgramUser } from '~/core/models/program-user';

export class CurrentTeamMember extends ProgramUser {
  initials: string;
  firstLetter: string;

  constructor(record?: Partial<ProgramUser>) {
    super(record);
    this.name = PersonNameHelper.getFullname(this);
    this.initials = PersonNameHelper.getInitials(this);
    this.firstLetter = [...this.initials][0]?.toUpperCase() ?? '';
  }
}
