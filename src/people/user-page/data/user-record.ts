import { PersonDetails } from '~/core/models/person-details';
import { TeamPerson } from '~/core/models/team-person';
import type { FormRecord } from '~/core/store/form-record';

export interface EditedUser {
  user: PersonDetails | null;
  /** The person's membership in the current team. */
  userPermission: TeamPerson | null;
  userForm: FormRecord<PersonDetails>;
  permissionForm: FormRecord<TeamPerson>;
}

export function permissionOf({ id, teamPerson }: PersonDetails, programId?: number) {
  const personProgramStatus = teamPerson?.personProgramStatus ?? teamPerson?.status;
  return new TeamPerson({ programId, ...teamPerson, personId: id, personProgramStatus });
}

/** With every field that the server has sent, also those that the forms don't know. */
export function recordToSave({ user, userPermission, userForm, permissionForm }: EditedUser) {
  const teamPerson = new TeamPerson({ ...userPermission, ...permissionForm.model });
  return new PersonDetails({ ...user, ...userForm.model, teamPerson });
}
