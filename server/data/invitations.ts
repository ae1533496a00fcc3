import { PersonProgramStatus } from '../../src/core/enums/people';
import type { ProgramInvite } from '../../src/accounts/data/program-invite';
import type { RegistrationInvite } from '../../src/accounts/data/registration-invite';
import type { Wire } from '../wire';
import { northHarbour, regional } from './teams';
import { memberIdsOf, personById, teamById, type World } from './world';

/** A team asks somebody to become a member. */
export interface Invitation {
  /** What the emailed link carries. */
  guid: string;
  programId: number;
  roleId: number;
  status: PersonProgramStatus;
  /** Nobody until the addressee has registered, or has named an account. */
  personId: number | null;
  addressee?: { email: string; firstName: string; lastName: string };
  /** Given for the right password; declining needs it. */
  token?: string;
  declineMessages?: string;
}

export const invitationOfPlayer = '1a7e0000-0000-4000-8000-000000000001';
export const invitationToRegister = '1a7e0000-0000-4000-8000-000000000002';

export const createInvitations = (): Invitation[] => [
  {
    guid: invitationOfPlayer,
    programId: regional,
    roleId: 132,
    status: PersonProgramStatus.InvitePending,
    personId: 102,
  },
  {
    guid: invitationToRegister,
    programId: northHarbour,
    roleId: 112,
    status: PersonProgramStatus.InvitePending,
    personId: null,
    addressee: { email: 'robin.hale@harbour.example', firstName: 'Robin', lastName: 'Hale' },
  },
];

/** Whoever has become a member in another way has nothing left to answer. */
export const statusOf = (world: World, { personId, programId, status }: Invitation) =>
  personId && memberIdsOf(world, programId).includes(personId) ? PersonProgramStatus.Active : status;

export const isOpen = (world: World, invitation: Invitation) =>
  statusOf(world, invitation) === PersonProgramStatus.InvitePending;

export const hasOpenInvitation = (world: World, personId: number, programId: number) =>
  world.invitations.some(
    invitation => invitation.personId === personId && invitation.programId === programId && isOpen(world, invitation),
  );

export const roleOf = (world: World, { roleId }: Invitation) => world.roles.find(({ id }) => id === roleId)!;

export function toProgramInvite(world: World, invitation: Invitation): Wire<ProgramInvite> {
  const team = teamById(world, invitation.programId)!;
  return {
    guid: invitation.guid,
    email: personById(world, invitation.personId!)!.email,
    programName: team.name,
    photo: team.logo,
    role: roleOf(world, invitation).name,
    personProgramStatus: statusOf(world, invitation),
    isVerified: false,
  };
}

export const toRegistrationInvite = ({ guid, addressee, programId }: Invitation): Wire<RegistrationInvite> => ({
  guid,
  email: addressee?.email,
  programId,
});
