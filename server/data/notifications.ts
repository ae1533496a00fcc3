import { NotificationType } from '../../src/core/enums/notifications';
import { personById, type World } from './world';
import { photoOf } from './records';
import { futsal, northHarbour } from './teams';
import { daysAgo, hoursAgo, now } from './time';

export interface Notification {
  id: number;
  personId: number;
  /** None: it comes from the service itself. */
  programId: number | null;
  notificationType: NotificationType;
  title: string;
  detail: string;
  createTime: number;
  routeParams: number[];
  extraInfo?: string;
  bannerMessage?: string;
  senderId?: number;
}

export interface NotificationSetting {
  id: number;
  personId: number;
  programId: number;
  notificationType: NotificationType;
  isNotificationInactive: boolean;
}

type Draft = Omit<Notification, 'id' | 'personId'>;

const training = () => JSON.stringify({ startTime: now() + 30 * 3600, endTime: now() + 32 * 3600, isAllDay: false });
const deadline = () => JSON.stringify({ endTime: now() + 4 * 24 * 3600 });

const drafts = (): { to: number[]; draft: Draft }[] => [
  {
    to: [101, 102, 103],
    draft: {
      programId: northHarbour,
      notificationType: NotificationType.Calendar,
      title: 'Keeper session',
      detail: 'Moved to pitch 2, tomorrow at 17:30.',
      createTime: hoursAgo(2),
      routeParams: [501],
      extraInfo: training(),
      senderId: 112,
    },
  },
  {
    to: [101, 102],
    draft: {
      programId: northHarbour,
      notificationType: NotificationType.Quiz,
      title: 'Set pieces',
      detail: 'Please answer before {endDate}.',
      createTime: hoursAgo(20),
      routeParams: [601],
      extraInfo: deadline(),
      senderId: 104,
    },
  },
  {
    to: [101, 102, 103],
    draft: {
      programId: northHarbour,
      notificationType: NotificationType.Dashboard,
      title: 'Bus times for Saturday',
      detail: 'The bus leaves at 8:15 sharp.',
      createTime: daysAgo(1.5),
      routeParams: [701],
      senderId: 112,
    },
  },
  {
    to: [102],
    draft: {
      programId: northHarbour,
      notificationType: NotificationType.Library,
      title: 'Keeper drills, week 12.pdf',
      detail: 'Maya Okafor shared a file with you.',
      createTime: daysAgo(3),
      routeParams: [801],
      senderId: 101,
    },
  },
  {
    to: [102],
    draft: {
      programId: northHarbour,
      notificationType: NotificationType.PositionsBoard,
      title: 'Line-up against Eastbrook',
      detail: 'You are in the first eleven.',
      createTime: daysAgo(4),
      routeParams: [901],
      senderId: 101,
    },
  },
  {
    to: [101, 102],
    draft: {
      programId: futsal,
      notificationType: NotificationType.Calendar,
      title: 'Friendly against Old Mill',
      detail: 'Saturday, sports hall B.',
      createTime: daysAgo(2),
      routeParams: [502],
      extraInfo: training(),
      senderId: 112,
    },
  },
  {
    to: [101, 102, 103, 104, 105],
    draft: {
      programId: null,
      notificationType: NotificationType.SystemMaintenance,
      title: 'Short maintenance on Sunday',
      detail: '<p>The service pauses from 3:00 to 3:20 in the morning.</p>',
      createTime: daysAgo(5),
      routeParams: [],
    },
  },
];

export const createNotifications = (): Notification[] =>
  drafts()
    .flatMap(({ to, draft }) => to.map(personId => ({ ...draft, personId })))
    .map((notification, index) => ({ ...notification, id: index + 1 }));

export function toNotification(world: World, { personId, senderId, ...notification }: Notification) {
  const sender = senderId && personById(world, senderId);
  if (!sender) return notification;
  return {
    ...notification,
    senderId,
    senderFirstName: sender.firstName,
    senderLastName: sender.lastName,
    senderAvatarUrl: photoOf(sender),
  };
}
