import { type Viewer, canOpenFeature, hasMenuEntry, landingPage } from './feature-rules';
import { PermissionSection } from '~/core/enums/access';
import { FeatureKind } from '~/core/enums/features';
import type { ProgramFeatures } from '~/core/models/program-features';

const { Calendar, Chat, Dashboard, Library, PositionsBoard, Quiz, Roster } = FeatureKind;
const addresses = { Dashboard, Calendar, Roster, PositionsBoard, Quiz, Library, Chat };

const {
  CalendarModule,
  CalendarViewKeyEventsSection,
  ChatModule,
  DashboardModule,
  LibraryModule,
  PositionsBoardViewAssignedOnlySection,
  QuizViewAssignedOnlySection,
  TeamSettingsFeaturesSection,
  TeamSettingsRolesSection,
} = PermissionSection;

const allOn: Partial<ProgramFeatures> = {
  calendarEnabled: true,
  chatEnabled: true,
  chatInAnyProgramEnabled: true,
  positionsBoardEnabled: true,
  quizEnabled: true,
  rosterEnabled: true,
};
const allOff: Partial<ProgramFeatures> = {};

const owner = 'everything';
const staff = [DashboardModule, CalendarModule, CalendarViewKeyEventsSection, ChatModule, LibraryModule];
const player = [DashboardModule, CalendarModule, QuizViewAssignedOnlySection, LibraryModule, ChatModule];

type Rights = PermissionSection[] | typeof owner;
type Case = [who: string, rights: Rights, team: Partial<ProgramFeatures>, opens: string, leadsTo: string | null];

/** The addresses that open; all others lead to the last column. A star marks pages without a menu entry. */
const cases: Case[] = [
  ['the owner', owner, allOn, 'Dashboard Calendar Roster PositionsBoard Quiz Library Chat', 'dashboard'],
  ['the owner', owner, allOff, 'Dashboard Library', 'dashboard'],
  ['staff', staff, allOn, 'Dashboard Calendar Library Chat', 'dashboard'],
  ['staff', staff, { ...allOn, calendarEnabled: false }, 'Dashboard Library Chat', 'dashboard'],
  ['a player', player, allOn, 'Dashboard Calendar Quiz Library Chat', 'dashboard'],
  ['a player', player, { ...allOn, quizEnabled: false }, 'Dashboard Calendar Library Chat', 'dashboard'],
  [
    'who sees boards made for them',
    [PositionsBoardViewAssignedOnlySection],
    allOn,
    'PositionsBoard',
    'positions-board',
  ],
  ['who sees key events', [CalendarViewKeyEventsSection], allOn, 'Calendar*', 'calendar'],
  ['who sees key events', [CalendarViewKeyEventsSection], allOff, '', null],
  ['who only chats', [ChatModule], allOn, 'Chat', 'chat'],
  ['who only chats', [ChatModule], { ...allOn, chatInAnyProgramEnabled: false }, 'Chat*', 'chat'],
  ['who only chats', [ChatModule], { ...allOn, chatEnabled: false }, '', null],
  ['who only sees settings', [TeamSettingsRolesSection], allOn, '', 'team-settings'],
  ['who only sees the features’ settings', [TeamSettingsFeaturesSection], allOn, '', null],
  ['who sees nothing', [], allOn, '', null],
];

it.each(cases)('lets %s (%j) with %j open “%s”, else leads to %s', (_, rights, features, opens, leadsTo) => {
  expect(look(viewer(rights, features))).toEqual([opens, leadsTo]);
});

it.each([
  [[], allOn, 'Dashboard*'],
  [[ChatModule], allOff, 'Dashboard*'],
  [[LibraryModule], allOn, 'Dashboard* Library'],
])('shows administrators the wall of every team: %j', (rights, features, opens) => {
  expect(look({ ...viewer(rights, features), isAdmin: true })).toEqual([opens, 'dashboard']);
});

function viewer(rights: Rights, features: Partial<ProgramFeatures>): Viewer {
  return { canView: section => rights === owner || rights.includes(section), isAdmin: false, features };
}

function look(viewer: Viewer) {
  const opened = Object.entries(addresses).filter(([, feature]) => canOpenFeature(feature, viewer));
  const names = opened.map(([name, feature]) => (hasMenuEntry(feature, viewer) ? name : `${name}*`));
  return [names.join(' '), landingPage(viewer)];
}
