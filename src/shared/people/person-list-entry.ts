import { PersonStatusLabels } from './person-status-labels';
import type { PersonProgramStatus } from '~/core/enums/people';
import { Person } from '~/core/models/person';

/** A row of a list of users. */
export class PersonListEntry extends Person {
  /** Id of the user's role. The owner's role can't be found by its id, because it isn't in the team's list of roles. */
  roleId?: number;
  personProgramStatus?: PersonProgramStatus;
  statusLabel?: string;

  constructor(record?: Partial<PersonListEntry>) {
    super(record);
    if (record) this.statusLabel = PersonStatusLabels.personStatusToLabel(this.personProgramStatus);
  }
}
