import { GroupKind, PersonProgramStatus } from '../../src/core/enums/people';
import type { PositionsBoard } from './boards/boards';
import type { Folder } from './boards/folders';
import type { Calendar } from './calendar/calendars';
import type { CalendarEvent } from './calendar/events';
import type { Conversation } from './chat/conversations';
import type { StoredFile } from './files';
import type { Invitation } from './invitations';
import type { Mail, ResetLink } from './mails';
import type { LibraryEntry } from './library/entries';
import type { Archive, Parse } from './library/tasks';
import type { Member } from './members';
import type { Notification, NotificationSetting } from './notifications';
import type { Person, Preference } from './people';
import type { Quiz } from './quizzes/quizzes';
import type { Relation } from './relations';
import type { Role } from './roles';
import type { SystemNotification } from './system-notifications';
import type { Group, JoinRequest, Team } from './teams';
import type { Template, TemplateRole } from './templates';
import type { TimeZone } from './time-zones';
import type { Upload } from './uploads';
import type { Post } from './wall/posts';

// Every file here may import this one, so it takes only types from them.

/** Everything the server knows. It lives in memory; areas read it and change it in place. */
export interface World {
  configuration: { allowCreateProgram: boolean; allowSelfRegister: boolean };
  people: Person[];
  relations: Relation[];
  preferences: Preference[];
  teams: Team[];
  templates: Template[];
  templateRoles: TemplateRole[];
  roles: Role[];
  members: Member[];
  /** Only those that somebody made: `groupsOf` knows the others too. */
  customGroups: Group[];
  joinRequests: JoinRequest[];
  invitations: Invitation[];
  resetLinks: ResetLink[];
  mails: Mail[];
  notifications: Notification[];
  notificationSettings: NotificationSetting[];
  systemNotifications: SystemNotification[];
  conversations: Conversation[];
  /** Of a meeting: the last one that was finished. */
  recording: Buffer | null;
  calendars: Calendar[];
  events: CalendarEvent[];
  /** Clients tell the halves of a series by their ids: that of a deleted event is never given again. */
  lastEventId: number;
  posts: Post[];
  /** What the wall asks people to do, but for requests to join. */
  actionItems: Notification[];
  files: StoredFile[];
  library: LibraryEntry[];
  uploads: Upload[];
  archives: Archive[];
  parses: Parse[];
  folders: Folder[];
  boards: PositionsBoard[];
  quizzes: Quiz[];
  timeZones: TimeZone[];
}

export const nextId = (list: { id: number }[]) => Math.max(0, ...list.map(({ id }) => id)) + 1;

export const personById = (world: World, id: number) => world.people.find(person => person.id === id);

export const teamById = (world: World, id: number | null) => world.teams.find(team => team.id === id);

export const currentTeamOf = (world: World, person: Person) => teamById(world, person.currentProgramId);

const isActive = ({ status }: Member) => status === PersonProgramStatus.Active;

/** Whatever their status: also who is only invited, or only on record. */
export const everybodyOf = (world: World, programId: number | null) =>
  world.members.filter(member => member.programId === programId);

export const membershipsOf = (world: World, personId: number) =>
  world.members.filter(member => member.personId === personId);

export const membershipOf = (world: World, personId: number, programId: number | null) =>
  world.members.find(member => member.personId === personId && member.programId === programId);

/** Those who can open the team. */
export const membersOf = (world: World, programId: number | null) => everybodyOf(world, programId).filter(isActive);

export const memberIdsOf = (world: World, programId: number) =>
  membersOf(world, programId).map(member => member.personId);

/** Those who have the team open. */
export const viewersOf = (world: World, programId: number) =>
  world.people.filter(person => person.currentProgramId === programId).map(({ id }) => id);

export const rolesOf = (world: World, programId: number | null) =>
  world.roles.filter(role => role.programId === programId);

export function teamsOf(world: World, personId: number) {
  const ids = new Set(
    membershipsOf(world, personId)
      .filter(isActive)
      .map(member => member.programId),
  );
  return world.teams.filter(team => ids.has(team.id));
}

/** Everybody who shares a team with the person, the person included. */
export function contactIdsOf(world: World, personId: number) {
  const teamIds = new Set(teamsOf(world, personId).map(team => team.id));
  const members = world.members.filter(member => teamIds.has(member.programId) && isActive(member));
  return [...new Set([personId, ...members.map(member => member.personId)])];
}

/** The team's own group, one for each role, and those that somebody made. */
export function groupsOf(world: World, programId: number, members = everybodyOf(world, programId)): Group[] {
  const idsOf = (members: Member[]) => members.map(member => member.personId);
  const ids = new Set(idsOf(members));
  return [
    { id: programId * 1000, programId, name: 'Everyone', groupType: GroupKind.Program, personIds: [...ids] },
    ...rolesOf(world, programId).map(role => ({
      id: role.groupId,
      programId,
      name: role.name,
      roleName: role.name,
      groupType: GroupKind.Role,
      personIds: idsOf(members.filter(member => member.roleId === role.id)),
    })),
    ...world.customGroups
      .filter(group => group.programId === programId)
      .map(group => ({ ...group, personIds: group.personIds.filter(id => ids.has(id)) })),
  ];
}

/** Without those who can't open the team: the chat doesn't know them. */
export const activeGroupsOf = (world: World, programId: number) =>
  groupsOf(world, programId, membersOf(world, programId));
