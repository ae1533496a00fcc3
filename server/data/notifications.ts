import { NotificationType } from '../../src/core/enums/notifications';
import type { Notification as NotificationModel } from '../../src/core/models/notification';
import type { Wire } from '../wire';
import { cup, matchDays } from './boards/folders';
import type { CalendarEvent } from './calendar/events';
import { uuidOf } from './chat/messages';
import { futsal, northHarbour, regional, type Features } from './teams';
import { daysAgo, hoursAgo, now } from './time';
import { commentedPost } from './wall/first-posts';
import { personById, teamById, type World } from './world';

export interface Notification {
  id: number;
  personId: number;
  /** None: it comes from the service itself. */
  programId: number | null;
  notificationType: NotificationType;
  title: string;
  detail: string;
  createTime: number;
  /** The first one is the id of what it is about. */
  routeParams?: number[];
  extraInfo?: string;
  bannerMessage?: string;
  /** The folders that hold what it is about. */
  directoryIds?: number[];
  senderId?: number;
}

export interface NotificationSetting {
  id: number;
  personId: number;
  programId: number;
  notificationType: NotificationType;
  isNotificationInactive: boolean;
}

export type NotificationDraft = Omit<Notification, 'id' | 'personId'>;

const day = 24 * 3600;
const {
  Administration,
  Calendar,
  Chat,
  Dashboard,
  DashboardComment,
  Expire24h,
  ExpireGrading,
  JoinProgram,
  KeyEvents,
  Library,
  PositionsBoard,
  Quiz,
  QuizExpired,
  SystemGeneral,
  SystemMaintenance,
  SystemRelease,
  VideoCall,
} = NotificationType;

type Row = [
  to: number[],
  type: NotificationType,
  title: string,
  detail: string,
  createTime: number,
  more?: Partial<Notification>,
];

/** Those of the event that it tells of. */
function timesOf(events: CalendarEvent[], id: number): Partial<Notification> {
  const { startTime, endTime, isAllDay } = events.find(event => event.id === id)!;
  return { routeParams: [id], extraInfo: JSON.stringify({ startTime, endTime, isAllDay }) };
}

const occurrence = (startsIn: number, hours: number) =>
  JSON.stringify({ startTime: now() + startsIn, endTime: now() + startsIn + hours * 3600, isAllDay: false });

const deadline = (inDays: number, data?: string) => JSON.stringify({ endTime: now() + inDays * day, data });

// prettier-ignore
const ofNorthHarbour = (events: CalendarEvent[]): Row[] => [
  [[101, 102, 103], Calendar, 'Keeper session', 'Moved to pitch 2, tomorrow at 17:30.', hoursAgo(2), { ...timesOf(events, 501), senderId: 112 }],
  [[102], Calendar, 'An Event Reminder', 'Keeper session starts in one hour.', hoursAgo(3), timesOf(events, 501)],
  [[101], DashboardComment, 'Emil Sørensen', 'The bus driver asks for the number of <b>children</b>.', hoursAgo(5), { routeParams: [commentedPost.id], extraInfo: JSON.stringify({ data: uuidOf(commentedPost.conversationId, 8) }), senderId: 114 }],
  [[102], Chat, 'Goalkeepers', 'Maya Okafor mentioned you: <i>you have the new ones?</i>', hoursAgo(1.2), { routeParams: [1], extraInfo: JSON.stringify({ data: 100_002 }), senderId: 101 }],
  [[102], VideoCall, 'Missed video call', 'Maya Okafor called you.', hoursAgo(7), { routeParams: [5], senderId: 101 }],
  [[102], Expire24h, 'Hand signals', 'This quiz closes in 24 hours.', hoursAgo(9), { routeParams: [602], extraInfo: deadline(1) }],
  [[101, 102], Quiz, 'Set pieces', 'Please answer before {endDate}.', hoursAgo(20), { routeParams: [601], extraInfo: deadline(4), senderId: 104 }],
  [[101], Quiz, 'Hand signals', 'All players have answered. The results are in.', hoursAgo(28), { routeParams: [602], extraInfo: deadline(1, 'admin') }],
  [[101, 102, 103], Dashboard, 'Bus times for Saturday', 'The bus leaves at 8:15 sharp.', daysAgo(1.5), { routeParams: [701], senderId: 112 }],
  [[101, 102, 103], KeyEvents, 'Summer tournament', 'Two days on the home ground. Families are welcome.', daysAgo(2.5), { ...timesOf(events, 511), senderId: 101 }],
  [[102], Library, 'Keeper drills, week 12.pdf', 'Maya Okafor shared a file with you.', daysAgo(3), { routeParams: [801], directoryIds: [810], senderId: 101 }],
  [[101], ExpireGrading, 'Laws of the game', 'Six answers wait to be graded.', daysAgo(3.5), { routeParams: [603], extraInfo: deadline(2) }],
  [[102], PositionsBoard, 'Line-up against Eastbrook', 'You are in the first eleven.', daysAgo(4), { routeParams: [901], directoryIds: [matchDays], senderId: 101 }],
  [[101, 102], QuizExpired, 'Warm-up routine', 'This survey has ended.', daysAgo(6), { routeParams: [604] }],
  [[101, 102, 103], Administration, 'Emergency contact', 'Please add a phone number that we can call during away games.', daysAgo(9)],
];

// prettier-ignore
const ofFutsal = (events: CalendarEvent[]): Row[] => [
  [[101, 102], Calendar, 'Friendly against Old Mill', 'Saturday, sports hall B.', daysAgo(2), { ...timesOf(events, 502), senderId: 112 }],
  [[112], JoinProgram, 'Ingrid Lind', 'Would like to join the team.', daysAgo(1), { routeParams: [103], senderId: 103 }],
  [[101, 102], Chat, 'First five', 'Hall B is booked for Thursday.', daysAgo(2), { routeParams: [7], senderId: 113 }],
  [[101, 102], Library, 'Indoor rules.pdf', 'Tessa Engel shared a file with you.', daysAgo(8), { routeParams: [802], senderId: 112 }],
];

// prettier-ignore
const ofRegional = (events: CalendarEvent[]): Row[] => [
  [[101, 104], PositionsBoard, 'Squad for the cup', 'Samuel Brandt has changed three positions.', hoursAgo(6), { routeParams: [902], directoryIds: [cup], senderId: 104 }],
  [[101, 104], KeyEvents, 'Selection day', 'Bring the players’ passes.', daysAgo(3), { ...timesOf(events, 512), senderId: 104 }],
];

// prettier-ignore
const ofTheService = (): Row[] => [
  [[101, 102, 103, 104, 105], SystemMaintenance, 'Short maintenance on Sunday', '<p>The service pauses from 3:00 to 3:20 in the morning.</p>', daysAgo(5)],
  [[101, 102, 103, 104], SystemRelease, 'What’s new this month', '<h2>Positions boards</h2><ul><li>Copy a board with all its positions</li><li>Print it on one page</li></ul>', daysAgo(12)],
  [[101, 104], SystemGeneral, 'Questions about the new season?', '<p>Our support answers until 20:00 this week.</p>', daysAgo(15)],
];

/** What everybody starts with; the coach finds so many more, spread over the given teams. */
export function createNotifications(
  crowd: { notifications: number },
  teamIds: number[],
  events: CalendarEvent[],
): Notification[] {
  const news = [
    ...ofNorthHarbour(events).flatMap(row => toNotifications(northHarbour, row)),
    ...ofFutsal(events).flatMap(row => toNotifications(futsal, row)),
    ...ofRegional(events).flatMap(row => toNotifications(regional, row)),
    ...ofTheService().flatMap(row => toNotifications(null, row)),
    ...Array.from({ length: crowd.notifications }, (_, index) => createOneOfMany(index, teamIds)),
  ];
  return news.map((notification, index) => ({ ...notification, id: index + 1 }));
}

function toNotifications(programId: number | null, [to, notificationType, title, detail, createTime, more]: Row) {
  return to.map(personId => ({ personId, programId, notificationType, title, detail, createTime, ...more }));
}

const many = [
  [Calendar, 'Training'],
  [Dashboard, 'New post'],
  [Library, 'New file'],
  [KeyEvents, 'Camp week'],
  [DashboardComment, 'New comment'],
] as const;

/** A team after the other, then the next kind. */
function createOneOfMany(index: number, teamIds: number[]) {
  const [notificationType, title] = many[Math.floor(index / teamIds.length) % many.length];
  return {
    personId: 101,
    programId: teamIds[index % teamIds.length],
    notificationType,
    title: `${title} ${index + 1}`,
    detail: 'Samuel Brandt has added something for you.',
    createTime: hoursAgo(index + 1),
    routeParams: [5000 + index],
    extraInfo: occurrence(3 * day, 2),
    senderId: 104,
  };
}

const switches: Partial<Record<NotificationType, keyof Features>> = {
  [Calendar]: 'calendarEnabled',
  [KeyEvents]: 'calendarEnabled',
  [Chat]: 'chatEnabled',
  [PositionsBoard]: 'positionsBoardEnabled',
  [Quiz]: 'quizEnabled',
  [QuizExpired]: 'quizEnabled',
  [Expire24h]: 'quizEnabled',
  [ExpireGrading]: 'quizEnabled',
};

/** Newest first. What comes from a feature that its team has switched off is left out. */
export function notificationsOf(world: World, personId: number) {
  const isOpen = ({ programId, notificationType }: Notification) => {
    const name = switches[notificationType];
    return !name || !!teamById(world, programId)?.features[name];
  };
  return world.notifications
    .filter(notification => notification.personId === personId && isOpen(notification))
    .sort((one, other) => other.createTime - one.createTime);
}

export function toNotification(
  world: World,
  { personId, senderId, ...notification }: Notification,
): Wire<NotificationModel> {
  const sender = senderId && personById(world, senderId);
  if (!sender) return notification;
  return {
    ...notification,
    senderId,
    senderFirstName: sender.firstName,
    senderLastName: sender.lastName,
    senderAvatarUrl: sender.photo,
  };
}
