import { PersonDetails } from '~/core/models/person-details';
import { TeamPerson } from '~/core/models/team-person';
import { changedFields } from '~/core/store/changed-fields';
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

/** The changes of both forms over what the server holds by now, also in fields that the forms don't know. */
export function recordToSave({ user, userPermission, userForm, permissionForm }: EditedUser, latest: PersonDetails) {
  const teamPerson = new TeamPerson({
    ...permissionOf(latest, userPermission?.programId),
    ...changedFields(permissionForm.model, userPermission),
  });
  return new PersonDetails({ ...latest, ...changedFields(userForm.model, user), teamPerson });
}
