import { PermissionSection, type AccessFlag } from '../../../src/core/enums/access';
import type { Person } from '../../data/people';
import { can, teamFor } from '../../data/rights';
import { membershipOf, personById, type World } from '../../data/world';
import { allow, found } from '../../refusal';

export function existingPerson(world: World, id: number) {
  const person = personById(world, id);
  return found(person?.isPermanentlyDeleted ? null : person, 'This person no longer exists.');
}

/** Somebody of the asker's open team, if the asker's role allows this there. */
export function memberFor(world: World, asker: Person, id: number, section: PermissionSection, flag?: AccessFlag) {
  const team = teamFor(world, asker, section, flag);
  const member = found(membershipOf(world, id, team.id), 'This person is not in the team.');
  return { team, member, person: existingPerson(world, id) };
}

/** People are looked after on their card and on the pages of the team's users: either right will do. */
export const mayManage = (world: World, asker: Person, section: PermissionSection, flag?: AccessFlag) =>
  [section, PermissionSection.TeamSettingsUsersSection].some(one =>
    can(world, asker, asker.currentProgramId, one, flag),
  );

export const isInOpenTeam = (world: World, asker: Person, id: number) =>
  !!membershipOf(world, id, asker.currentProgramId);

/** Whoever can change an address can take the account: an administrator's is not for a team's staff to change. */
export function allowEmailChange(asker: Person, person: Person, email: string | null | undefined) {
  const isChanged = email !== undefined && (email ?? '').trim().toLowerCase() !== person.email;
  allow(!isChanged || asker.isAdmin || !person.isAdmin, 'Only an administrator may change this email.');
}
