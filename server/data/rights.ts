import { AccessFlag, type PermissionSection } from '../../src/core/enums/access';
import type { Person } from './people';
import { fullAccess, type Access } from './roles';
import { memberIdsOf, personById, teamById, type World } from './world';

/** What the person's role allows in a team. Administrators may do everything everywhere. */
export function accessesOf(world: World, person: Person, programId: number | null): Access[] {
  if (person.isAdmin) return fullAccess;
  const member = world.members.find(member => member.personId === person.id && member.programId === programId);
  return world.roles.find(role => role.id === member?.roleId)?.accesses ?? [];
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
