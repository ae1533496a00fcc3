import { GroupKind } from '../../src/core/enums/people';
import { createBoards, createFolders, type Folder, type PositionsBoard } from './boards';
import { createConversations, type Conversation } from './chat';
import { createNotifications, type Notification, type NotificationSetting } from './notifications';
import { createPeople, type Person, type Preference } from './people';
import { createRoles, type Role, type RoleName } from './roles';
import {
  createGroups,
  createTeams,
  futsal,
  northHarbour,
  rosters,
  type Group,
  type JoinRequest,
  type Member,
  type Team,
} from './teams';
import { createTimeZones, type TimeZone } from './time-zones';
import { createPosts, type Post } from './wall';

/** How much there is beside the usual. */
const crowds = {
  small: { people: 0, teams: 0, notifications: 0 },
  large: { people: 1000, teams: 60, notifications: 500 },
};

export type Size = keyof typeof crowds;

/** Everything the server knows. It lives in memory; areas read it and change it in place. */
export interface World {
  people: Person[];
  preferences: Preference[];
  teams: Team[];
  roles: Role[];
  members: Member[];
  /** Only those that somebody made: `groupsOf` knows the others too. */
  customGroups: Group[];
  joinRequests: JoinRequest[];
  notifications: Notification[];
  notificationSettings: NotificationSetting[];
  conversations: Conversation[];
  posts: Post[];
  folders: Folder[];
  boards: PositionsBoard[];
  timeZones: TimeZone[];
}

export function createWorld(size: Size): World {
  const crowd = crowds[size];
  const people = createPeople(crowd.people);
  const teams = createTeams(crowd.teams);
  const world: World = {
    people,
    preferences: [],
    teams,
    roles: teams.flatMap(team => createRoles(team.id)),
    members: [],
    customGroups: createGroups(),
    joinRequests: [],
    notifications: createNotifications(
      crowd,
      teams.slice(0, 10).map(team => team.id),
    ),
    notificationSettings: [],
    conversations: createConversations(),
    posts: createPosts(),
    folders: createFolders(),
    boards: createBoards(),
    timeZones: createTimeZones(),
  };

  for (const team of teams) {
    const roster = rosters[team.id] ?? { Coach: [team.ownerId] };
    for (const [role, personIds] of Object.entries(roster)) join(world, team.id, role as RoleName, personIds);
  }
  join(
    world,
    northHarbour,
    'Player',
    people.slice(people.length - crowd.people).map(person => person.id),
  );
  world.joinRequests = [{ id: 1, personId: 103, programId: futsal, roleProgramId: 121, isProcessing: false }];
  for (const person of people) person.currentProgramId = teamsOf(world, person.id)[0]?.id ?? null;
  return world;
}

function join(world: World, programId: number, roleName: RoleName, personIds: number[]) {
  const role = world.roles.find(role => role.programId === programId && role.name === roleName)!;
  world.members.push(...personIds.map(personId => ({ programId, personId, roleId: role.id })));
}

export const nextId = (list: { id: number }[]) => Math.max(0, ...list.map(({ id }) => id)) + 1;

export const personById = (world: World, id: number) => world.people.find(person => person.id === id);

export const teamById = (world: World, id: number | null) => world.teams.find(team => team.id === id);

export const currentTeamOf = (world: World, person: Person) => teamById(world, person.currentProgramId);

export const membersOf = (world: World, programId: number | null) =>
  world.members.filter(member => member.programId === programId);

export const memberIdsOf = (world: World, programId: number) =>
  membersOf(world, programId).map(member => member.personId);

export const rolesOf = (world: World, programId: number | null) =>
  world.roles.filter(role => role.programId === programId);

export function teamsOf(world: World, personId: number) {
  const ids = new Set(world.members.filter(member => member.personId === personId).map(member => member.programId));
  return world.teams.filter(team => ids.has(team.id));
}

/** Everybody who shares a team with the person, the person included. */
export function contactIdsOf(world: World, personId: number) {
  const teamIds = new Set(teamsOf(world, personId).map(team => team.id));
  const members = world.members.filter(member => teamIds.has(member.programId));
  return [...new Set([personId, ...members.map(member => member.personId)])];
}

/** The team's own group, one for each role, and those that somebody made. */
export function groupsOf(world: World, programId: number): Group[] {
  const members = membersOf(world, programId);
  const idsOf = (members: Member[]) => members.map(member => member.personId);
  return [
    { id: programId * 1000, programId, name: 'Everyone', groupType: GroupKind.Program, personIds: idsOf(members) },
    ...rolesOf(world, programId).map((role, index) => ({
      id: programId * 1000 + index + 1,
      programId,
      name: role.name,
      roleName: role.name,
      groupType: GroupKind.Role,
      personIds: idsOf(members.filter(member => member.roleId === role.id)),
    })),
    ...world.customGroups.filter(group => group.programId === programId),
  ];
}
