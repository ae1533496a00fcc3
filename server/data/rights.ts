import { AccessFlag, PermissionSection } from '../../src/core/enums/access';
import { PersonProgramStatus } from '../../src/core/enums/people';
import { allow, found } from '../refusal';
import type { Person } from './people';
import { fullAccess, type Access } from './roles';
import { currentTeamOf, memberIdsOf, membershipOf, personById, teamById, type World } from './world';

/** What the person's role allows in a team. Administrators may do everything everywhere. */
export function accessesOf(world: World, person: Person, programId: number | null): Access[] {
  if (person.isAdmin) return fullAccess;
  const member = membershipOf(world, person.id, programId);
  if (member?.status !== PersonProgramStatus.Active) return [];
  return world.roles.find(role => role.id === member.roleId)?.accesses ?? [];
}

/** The rule of the client's own check: the owner may do everything, others what their role allows. */
export function can(
  world: World,
  person: Person,
  programId: number | null,
  section: PermissionSection,
  flag: AccessFlag = AccessFlag.View,
) {
  if (teamById(world, programId)?.ownerId === person.id) return true;
  const access = accessesOf(world, person, programId).find(({ feature }) => feature === section)?.access ?? 0;
  return (access & flag) === flag;
}

/** The members whose role allows it, such as those who answer requests to join. */
export const whoCan = (world: World, programId: number, section: PermissionSection, flag?: AccessFlag) =>
  memberIdsOf(world, programId).filter(id => can(world, personById(world, id)!, programId, section, flag));

/** Those who have the team open and may see its users: the client takes their events for the open team's. */
export const staffAt = (world: World, programId: number) =>
  world.people
    .filter(person => person.currentProgramId === programId)
    .filter(person => can(world, person, programId, PermissionSection.TeamSettingsUsersSection))
    .map(({ id }) => id);

/** The person's open team, if they may do this in it. */
export function teamFor(world: World, person: Person, section: PermissionSection, flag?: AccessFlag) {
  const team = found(currentTeamOf(world, person), 'No team is open.');
  allow(can(world, person, team.id, section, flag));
  return team;
}

export const allowAdmin = ({ isAdmin }: Person) => allow(isAdmin, 'Only an administrator may do this.');
