import { randomBytes } from 'node:crypto';
import { AccessFlag, PermissionSection as Section } from '../../src/core/enums/access';
import type { NamedEntity } from '../../src/core/models/named-entity';
import type { TileModel } from '../../src/core/models/tile-model';
import { announceTeam, changeRole } from '../changes';
import { fullNameOf, type Person } from '../data/people';
import { teamFor } from '../data/rights';
import { readVenue, toLocation, toSettings } from '../data/team-settings';
import type { Team } from '../data/teams';
import { memberIdsOf, membersOf, personById, rolesOf } from '../data/world';
import { filled, listIn, optional, read, record, text, whole } from '../input';
import { allow, found, refuse } from '../refusal';
import type { Area } from '../service';
import type { Wire } from '../wire';
import { toJoinCode } from './joining';

const staffRoles = ['Coach', 'Physio'];

/** The open team's details, owner and ways in. */
export const teamSettings: Area = (api, service) => {
  const { world } = service;

  const viewed = (person: Person) => teamFor(world, person, Section.TeamSettingsModule);
  const edited = (person: Person) => teamFor(world, person, Section.TeamSettingsModule, AccessFlag.Edit);

  const rolesWithoutApproval = (team: Team) =>
    rolesOf(world, team.id)
      .filter(role => !role.needsApproval)
      .map(({ id, name }): Wire<NamedEntity> => ({ id, name }));

  api.get('/AdminkelProgram/GetCurrent', ({ person }) => toSettings(viewed(person)));

  api.get('/ProgramLocation/GetProgramLocation', ({ person }) => toLocation(viewed(person)));

  api.put('/AdminkelProgram/UpdateSettings', ({ person, body }) => {
    const team = edited(person);
    const sent = read(body, { name: filled, largeLogo: optional(text), programLocation: record });
    Object.assign(team, {
      name: sent.name.trim(),
      logo: sent.largeLogo || null,
      venue: readVenue(sent.programLocation),
    });
    announceTeam(service, team);
    return toSettings(team);
  });

  api.get('/AdminkelProgram/GetRoleProgramApproval', ({ person }) => rolesWithoutApproval(viewed(person)));

  api.put('/AdminkelProgram/UpdateRoleProgramApproval', ({ person, body }) => {
    const team = edited(person);
    const ids = listIn(body, record).map(role => read(role, { id: whole }).id);
    for (const role of rolesOf(world, team.id)) role.needsApproval = !ids.includes(role.id);
    return rolesWithoutApproval(team);
  });

  api.get('/ProgramStaffList/GetTeamUsers', ({ person }) => {
    const team = viewed(person);
    return membersOf(world, team.id).flatMap(({ personId, roleId }): Wire<TileModel>[] => {
      const role = world.roles.find(({ id }) => id === roleId)?.name ?? '';
      if (!staffRoles.includes(role) && personId !== team.ownerId) return [];
      const member = personById(world, personId)!;
      return [{ id: personId, name: fullNameOf(member), photo: member.photo, details: [role] }];
    });
  });

  api.put('/AdminkelProgram/ChangeOwner', ({ person, body }) => {
    const team = viewed(person);
    allow(person.isAdmin || person.id === team.ownerId, 'Only its owner can hand a team over.');
    const { personId, roleProgramId } = read(body, { personId: whole, roleProgramId: whole });
    const role = found(
      rolesOf(world, team.id).find(({ id }) => id === roleProgramId),
      'This role no longer exists.',
    );
    if (!memberIdsOf(world, team.id).includes(personId)) refuse(400, 'This person is no longer in the team.');
    const former = personById(world, team.ownerId)!;
    team.ownerId = personId;
    announceTeam(service, team);
    changeRole(service, former, role);
    return { personId, roleProgramId };
  });

  const coded = (person: Person) => teamFor(world, person, Section.TeamSettingsUsersSection, AccessFlag.Edit);

  const giveCode = (team: Team, code = newCode()) => {
    if (world.teams.some(other => other !== team && other.joinCode === code)) refuse(400, 'This code is taken.');
    team.joinCode = code;
    return toJoinCode(team);
  };

  api.get('/JoinCode/GetProgramJoinCode', ({ person }) => {
    const team = teamFor(world, person, Section.TeamSettingsUsersSection);
    return team.joinCode ? toJoinCode(team) : null;
  });

  api.post('/JoinCode/Create', ({ person }) => {
    const team = coded(person);
    return team.joinCode ? toJoinCode(team) : giveCode(team);
  });

  api.post('/JoinCode/GenerateNewCode', ({ person }) => giveCode(coded(person)));

  api.put('/JoinCode/Update', ({ person, body }) =>
    giveCode(coded(person), read(body, { code: filled }).code.toUpperCase()),
  );
};

function newCode() {
  const half = () => randomBytes(2).toString('hex').toUpperCase();
  return `${half()}-${half()}`;
}
