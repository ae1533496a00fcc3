import { PersonProgramStatus } from '../../src/core/enums/people';
import type { ProgramInvite } from '../../src/accounts/data/program-invite';
import type { RegistrationInvite } from '../../src/accounts/data/registration-invite';
import type { Wire } from '../wire';
import { northHarbour, regional } from './teams';
import { membershipOf, personById, teamById, type World } from './world';

/** The emailed link that asks somebody to take up their place in a team. The membership holds the answer. */
export interface Invitation {
  guid: string;
  programId: number;
  personId: number;
  /** Given for the right password; declining needs it. */
  token?: string;
  declineMessages?: string;
}

export const invitationOfPlayer = '1a7e0000-0000-4000-8000-000000000001';
export const invitationToRegister = '1a7e0000-0000-4000-8000-000000000002';

export const createInvitations = (): Invitation[] => [
  { guid: invitationOfPlayer, programId: regional, personId: 102 },
  { guid: invitationToRegister, programId: northHarbour, personId: 131 },
];

/** None once the person was taken out of the team: the link is then void. */
export const memberOf = (world: World, { personId, programId }: Pick<Invitation, 'personId' | 'programId'>) =>
  membershipOf(world, personId, programId);

export const isOpen = (world: World, invitation: Pick<Invitation, 'personId' | 'programId'>) =>
  memberOf(world, invitation)?.status === PersonProgramStatus.InvitePending;

export const roleOf = (world: World, invitation: Invitation) =>
  world.roles.find(({ id }) => id === memberOf(world, invitation)!.roleId)!;

export function toProgramInvite(world: World, invitation: Invitation): Wire<ProgramInvite> {
  const team = teamById(world, invitation.programId)!;
  return {
    guid: invitation.guid,
    email: personById(world, invitation.personId)!.email,
    programName: team.name,
    photo: team.logo,
    role: roleOf(world, invitation).name,
    personProgramStatus: memberOf(world, invitation)!.status,
    isVerified: false,
  };
}

export const toRegistrationInvite = (
  world: World,
  { guid, personId, programId }: Invitation,
): Wire<RegistrationInvite> => ({
  guid,
  email: personById(world, personId)!.email,
  programId,
});
