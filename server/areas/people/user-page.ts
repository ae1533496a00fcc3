import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { PersonProgramStatus as Status } from '../../../src/core/enums/people';
import type { PersonDetails } from '../../../src/core/models/person-details';
import { changeRole, removeMember } from '../../changes';
import type { Member } from '../../data/members';
import type { Person } from '../../data/people';
import { toPersonDetails, toTeamPerson } from '../../data/person-records';
import { can } from '../../data/rights';
import { rolesOf } from '../../data/world';
import { idIn, optional, read, record, whole } from '../../input';
import { found, refuse } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { allowEmailChange, memberFor } from './access';
import { changePerson, readPerson } from './details';

const users = Section.TeamSettingsUsersSection;

export const userPage: Area = (api, service) => {
  const { world } = service;

  api.get('/AdminkelPerson/:id', ({ person: asker, params }) => {
    const { person, member } = memberFor(world, asker, idIn(params), users);
    return toTeamUser(person, member);
  });

  /** The status is the server's to set, whatever is sent. */
  api.put('/AdminkelPerson', ({ person: asker, body }) => {
    const { id, teamPerson } = read(body, { id: whole, teamPerson: record });
    const { team, person, member } = memberFor(world, asker, id, users, AccessFlag.Edit);
    const roleId = read(teamPerson, { roleId: optional(whole) }).roleId || member.roleId;
    const role = found(
      rolesOf(world, team.id).find(role => role.id === roleId),
      'This role no longer exists.',
    );
    const sent = readPerson(body);
    allowEmailChange(asker, person, sent.email);
    changePerson(service, person, sent);
    if (member.status === Status.OnRecordOnly && person.email) member.status = Status.InviteNotSent;
    if (role.id !== member.roleId) changeRole(service, person, role);
    return toTeamUser(person, member);
  });

  api.delete('/AdminkelPerson/:id', ({ person: asker, params }) => {
    const byCard = can(world, asker, asker.currentProgramId, Section.PersonInfoModule, AccessFlag.Delete);
    const section = byCard ? Section.PersonInfoModule : users;
    const { team, person } = memberFor(world, asker, idIn(params), section, AccessFlag.Delete);
    if (team.ownerId === person.id) refuse(400, 'The team’s owner can’t be deleted.');
    removeMember(service, person, team.id);
  });
};

const toTeamUser = (person: Person, member: Member): Wire<PersonDetails> => ({
  ...toPersonDetails(person),
  teamPerson: toTeamPerson(person, member),
});
