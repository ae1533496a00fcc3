import type { Person } from './people';
import { accessesOf } from './rights';
import type { JoinRequest, Team } from './teams';
import { personById, teamById, teamsOf, type World } from './world';

/** Pictures are files with ids of their own: a person's photo has the person's id, a logo one from here on. */
export const firstLogoId = 1_000_000;

export const photoOf = ({ id, hasPhoto }: Person) => (hasPhoto ? `/api/File/Preview/${id}` : null);

export const logoOf = ({ id, hasLogo }: Team) => (hasLogo ? `/api/File/Preview/${firstLogoId + id}` : null);

export const toCurrentUser = (world: World, person: Person) => ({
  ...toContact(world, person),
  userName: person.userName,
  currentProgramId: person.currentProgramId,
  isAdmin: person.isAdmin,
  canCreateProgram: person.canCreateProgram,
  hasJoinRequests: world.joinRequests.some(({ personId }) => personId === person.id),
  availabilityStatus: person.availabilityStatus,
  accesses: accessesOf(world, person, person.currentProgramId),
});

export const toContact = (world: World, person: Person) => ({
  id: person.id,
  firstName: person.firstName,
  lastName: person.lastName,
  email: person.email,
  phoneNumber: person.phoneNumber,
  photo: photoOf(person),
  programIds: teamsOf(world, person.id).map(team => team.id),
  isPermanentlyDeleted: false,
  updateTime: person.updateTime,
  indexNumber: person.id,
});

export const toProgram = (team: Team) => ({
  id: team.id,
  name: team.name,
  logo: logoOf(team),
  ownerId: team.ownerId,
  isSystem: team.isSystem,
  isChatEnabled: team.features.chatEnabled,
  isPermanentlyDeleted: false,
  updateTime: team.updateTime,
  indexNumber: team.id,
});

export const toFeatures = (world: World, personId: number, team: Team) => ({
  id: team.id,
  programId: team.id,
  ...team.features,
  chatInAnyProgramEnabled: teamsOf(world, personId).some(({ features }) => features.chatEnabled),
});

export function toJoinRequest(world: World, { id, personId, programId, roleProgramId }: JoinRequest) {
  const person = personById(world, personId)!;
  const team = teamById(world, programId)!;
  return {
    id,
    programId,
    programName: team.name,
    programLogo: logoOf(team),
    firstName: person.firstName,
    lastName: person.lastName,
    roleProgramId,
    roleName: world.roles.find(role => role.id === roleProgramId)?.name,
  };
}
