import { addFirstBoards } from './boards/first-boards';
import { createFolders } from './boards/folders';
import { createOwnCalendar } from './calendar/calendars';
import { addFirstEvents, teamTalkConversation } from './calendar/first-events';
import { album } from './chat/album';
import { crowdTalks } from './chat/crowd-talks';
import { firstTalks } from './chat/first-talks';
import { addTalk } from './chat/talk';
import { createFiles } from './files';
import { createInvitations } from './invitations';
import { addFirstEntries } from './library/first-entries';
import { createMember, createWaitingMembers, firstNotes, rosters } from './members';
import { createNotifications } from './notifications';
import { createPeople } from './people';
import { addFirstRelations } from './relations';
import { addCrowdQuizzes } from './quizzes/crowd-quizzes';
import { addFirstQuizzes } from './quizzes/first-quizzes';
import { createRoles, type RoleName } from './roles';
import { createSystemNotifications } from './system-notifications';
import { createGroups, createTeams, futsal, northHarbour } from './teams';
import { createTemplateRoles, createTemplates } from './templates';
import { daysAgo } from './time';
import { createTimeZones } from './time-zones';
import { asksToMark } from './wall/action-items';
import { addFirstPosts } from './wall/first-posts';
import { teamsOf, type World } from './world';

/** How much there is beside the usual. */
const crowds = {
  small: {
    people: 0,
    teams: 0,
    notifications: 0,
    conversations: 0,
    pictures: 120,
    events: 0,
    series: 0,
    posts: 0,
    quizzes: 0,
  },
  large: {
    people: 1000,
    teams: 60,
    notifications: 500,
    conversations: 300,
    pictures: 5000,
    events: 3000,
    series: 60,
    posts: 1000,
    quizzes: 400,
  },
};

export type Size = keyof typeof crowds;

export function createWorld(size: Size): World {
  const crowd = crowds[size];
  const people = createPeople(crowd.people);
  const teams = createTeams(crowd.teams);
  const world: World = {
    configuration: { allowCreateProgram: true, allowSelfRegister: true },
    people,
    relations: [],
    preferences: [],
    teams,
    templates: createTemplates(),
    templateRoles: createTemplateRoles(),
    roles: teams.flatMap(team => createRoles(team.id)),
    members: [],
    customGroups: createGroups(),
    joinRequests: [],
    invitations: createInvitations(),
    resetLinks: [],
    mails: [],
    notifications: [],
    notificationSettings: [],
    conversations: [],
    recording: null,
    calendars: [],
    events: [],
    lastEventId: 0,
    posts: [],
    actionItems: [],
    files: createFiles(),
    library: [],
    uploads: [],
    archives: [],
    parses: [],
    folders: createFolders(),
    boards: [],
    quizzes: [],
    systemNotifications: createSystemNotifications(),
    timeZones: createTimeZones(),
  };

  for (const team of teams.filter(({ isSystem }) => !isSystem)) {
    const roster = rosters[team.id] ?? { Coach: [team.ownerId] };
    for (const [role, personIds] of Object.entries(roster)) join(world, team.id, role as RoleName, personIds);
  }
  const crowdIds = people.slice(people.length - crowd.people).map(({ id }) => id);
  join(world, northHarbour, 'Player', crowdIds);
  world.members.push(...createWaitingMembers());
  addFirstRelations(world);
  world.joinRequests = [
    { id: 1, personId: 103, programId: futsal, roleProgramId: 121, isProcessing: false, createTime: daysAgo(1) },
  ];
  for (const person of people) person.currentProgramId = teamsOf(world, person.id)[0]?.id ?? null;
  world.calendars = world.members.map(({ personId, programId }) => createOwnCalendar(personId, programId));
  addFirstEvents(world, crowd);
  const openTeams = teams.filter(({ isActive, isSystem }) => isActive && !isSystem).slice(0, 10);
  world.notifications = createNotifications(
    crowd,
    openTeams.map(({ id }) => id),
    world.events,
  );
  world.actionItems = world.notifications.filter(asksToMark);
  const talks = [...firstTalks(), ...crowdTalks(crowd.conversations), teamTalkConversation(), album()];
  for (const talk of talks) addTalk(world, talk);
  addFirstEntries(world, crowd.pictures);
  addFirstPosts(world, crowd.posts);
  addFirstBoards(world, crowdIds);
  addFirstQuizzes(world);
  addCrowdQuizzes(world, crowd.quizzes);
  return world;
}

function join(world: World, programId: number, roleName: RoleName, personIds: number[]) {
  const role = world.roles.find(role => role.programId === programId && role.name === roleName)!;
  for (const personId of personIds) {
    const notes = (programId === northHarbour && firstNotes[personId]) || null;
    world.members.push(createMember({ programId, personId, roleId: role.id, notes, inRoster: roleName !== 'Parent' }));
  }
}
