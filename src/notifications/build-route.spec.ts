import { buildRoute } from './build-route';
import { NotificationType } from '~/core/enums/notifications';
import { Notification } from '~/core/models/notification';

const noon = 1_718_020_800;
const localShift = new Date(noon * 1000).getTimezoneOffset() * 60;
const {
  Administration,
  Calendar,
  Chat,
  Dashboard,
  DashboardComment,
  Expire24h,
  Group,
  JoinProgram,
  KeyEvents,
  Library,
  PositionsBoard,
  Quiz,
  SystemRelease,
} = NotificationType;

function buildRouteOf(notificationType: NotificationType, routeParams?: number[], extraInfo?: object) {
  return buildRoute(new Notification({ notificationType, routeParams, extraInfo: JSON.stringify(extraInfo) }));
}

it.each([
  ['an event', Calendar, [812], { startTime: noon }, `calendar/812/selectedEvent/${noon}/1`],
  [
    'an all-day key event',
    KeyEvents,
    [812],
    { startTime: noon, isAllDay: true },
    `calendar/812/selectedEvent/${noon + localShift}/2`,
  ],
  ['a chat message', Chat, [45], { data: 9001 }, 'chat/chats/45/9001'],
  ['a conversation', Chat, [45], undefined, 'chat/chats/45'],
  ['a comment', DashboardComment, [3], { data: '8' }, 'dashboard/3/8'],
  ['a positions board', PositionsBoard, [6], undefined, 'positions-board/view/6'],
  ['a file', Library, [33], undefined, 'library/shared/selectedFile/33'],
  ['the results of a quiz', Quiz, [7], { data: 'admin' }, 'quiz/admin/7'],
  ['a quiz that ends soon', Expire24h, [7], { data: 'admin' }, 'quiz/quiz-navigate/7'],
  ['a join request', JoinProgram, [7], undefined, 'users'],
])('a notification opens the page of the item that it is about (%s)', (_, type, routeParams, extraInfo, route) => {
  expect(buildRouteOf(type, routeParams, extraInfo)).toBe(route);
});

it.each([
  ['a key event without a time', KeyEvents, [812], 'calendar/calendarType/2'],
  ['events', Calendar, [], 'calendar/calendarType/1'],
  ['the wall', Dashboard, undefined, 'dashboard/null'],
  ['the library', Library, undefined, 'library'],
])('a notification that isn’t about a single item opens the overview of its feature (%s)', (_, type, ids, route) => {
  expect(buildRouteOf(type, ids)).toBe(route);
});

it.each([
  ['an item with the id 0', Chat, [0]],
  ['several items', Chat, [1, 2]],
  ['the administration', Administration, [1]],
  ['a new release', SystemRelease, [1]],
  ['a group', Group, [1]],
])(
  'notifications about groups, releases and other things without their own page have no link (%s)',
  (_, type, routeParams) => {
    expect(buildRouteOf(type, routeParams)).toBeUndefined();
  },
);
