import * as Lists from './notification-lists';
import { NotificationType } from '~/core/enums/notifications';
import { Notification } from '~/core/models/notification';
import type { ProgramNotifications } from '~/core/models/program-notifications';

const team = 5;
/** The higher the id, the newer. */
const note = (id: number, programId: number | null = team) => new Notification({ id, programId, createTime: id });
const notes = (...ids: number[]) => ids.map(id => note(id));
const list = (ids: number[], count = ids.length, showCount = 3) => {
  const held = Lists.newList(team, notes(...ids));
  return { ...held, count, showCount };
};

/** "9 -8 7 · 2 · 3": the ids, dismissed ones with a minus, then `count` and `showCount`. */
function show({ notifications, count, showCount }: ProgramNotifications) {
  const ids = notifications.map(({ id, isPermanentlyDeleted }) => (isPermanentlyDeleted ? -id : id));
  return [ids.join(' '), count, showCount].join(' · ');
}

const four = list([9, 8, 7, 6], 12);
const paged = list([9, 8, 7, 6], 40, 23);
const dismissed = Lists.setProgramNotificationsHidden([four], team, true)[0];
const oneDismissed = Lists.setNotificationHidden([four], 8, true)[0];

it.each<[string, ProgramNotifications, (all: ProgramNotifications[]) => ProgramNotifications[], string]>([
  ['merges by time', four, all => Lists.mergeNotifications(all, notes(10, 7, 2)), '10 9 8 7 6 2 · 12 · 3'],
  ['adds a page', four, all => Lists.appendProgramNotifications(all, notes(5, 4), team, 20), '9 8 7 6 5 4 · 12 · 23'],
  [
    'shows more without any news',
    four,
    all => Lists.appendProgramNotifications(all, [], team, 20),
    '9 8 7 6 · 12 · 23',
  ],
  ['counts what has just come', four, all => Lists.receiveNotification(all, note(10)), '10 9 8 7 6 · 13 · 4'],
  ['takes the same one once', four, all => Lists.receiveNotification(all, note(9)), '9 8 7 6 · 12 · 4'],

  ['lets the fourth move up', four, all => Lists.setNotificationHidden(all, 8, true), '9 -8 7 6 · 11 · 3'],
  ['shows fewer of many', paged, all => Lists.setNotificationHidden(all, 8, true), '9 -8 7 6 · 39 · 22'],
  ['hides once', oneDismissed, all => Lists.setNotificationHidden(all, 8, true), '9 -8 7 6 · 11 · 3'],
  ['takes a dismissal back', oneDismissed, all => Lists.setNotificationHidden(all, 8, false), '9 8 7 6 · 12 · 4'],
  ['hides all', four, all => Lists.setAllNotificationsHidden(all, true), '-9 -8 -7 -6 · 0 · 3'],
  [
    'restores the saved counts',
    dismissed,
    all => Lists.setAllNotificationsHidden(all, false, [{ programId: team, count: 12 }]),
    '9 8 7 6 · 12 · 3',
  ],
  ['restores a group', dismissed, all => Lists.setProgramNotificationsHidden(all, team, false, 12), '9 8 7 6 · 12 · 3'],

  [
    'counts without the dismissed',
    oneDismissed,
    all => Lists.applyCounts(all, [{ programId: team, count: 12 }]),
    '9 -8 7 6 · 11 · 3',
  ],
  [
    'counts nothing of a dismissed group',
    dismissed,
    all => Lists.applyCounts(all, [{ programId: team, count: 12 }]),
    '-9 -8 -7 -6 · 0 · 3',
  ],
  [
    'hides what a dismissed group still brings',
    dismissed,
    all => Lists.mergeNotifications(all, notes(5)),
    '-9 -8 -7 -6 -5 · 0 · 3',
  ],
  [
    'shows what comes after the dismissal',
    dismissed,
    all => Lists.receiveNotification(all, note(10)),
    '10 -9 -8 -7 -6 · 1 · 4',
  ],
  ['forgets what is deleted', dismissed, all => all.map(Lists.forgetDismissed), ' · 0 · 3'],

  ['removes a few of many', paged, all => Lists.removeNotifications(all, [9, 1]), '8 7 6 · 39 · 23'],
  ['removes most', list([9, 8, 7, 6], 4, 6), all => Lists.removeNotifications(all, [9, 8, 7]), '6 · 1 · 3'],
  ['removes a dismissed one', oneDismissed, all => Lists.removeNotifications(all, [8]), '9 7 6 · 11 · 3'],

  [
    'goes back to the first page',
    list([9, 8, 7, 6, 5, 4], 12, 23),
    all => all.map(Lists.showFirst),
    '9 8 7 6 · 12 · 3',
  ],
  [
    'keeps what is dismissed on the first page',
    Lists.setNotificationHidden([list([9, 8, 7, 6, 5, 4])], 8, true)[0],
    all => all.map(Lists.showFirst),
    '9 -8 7 6 5 · 5 · 3',
  ],
])('%s', (_, given, change, expected) => {
  expect(show(change([Object.freeze(given) as ProgramNotifications])[0])).toBe(expected);
});

it('reads a list anew: what is gone goes, what has come or gone meanwhile stays so', () => {
  const meanwhile = Lists.removeNotifications(Lists.receiveNotification([oneDismissed], note(10)), [7]);
  const [read] = Lists.renewNotifications(meanwhile, team, notes(9, 8, 7, 5), four.notifications);
  expect(show(read)).toBe('10 9 -8 5 · 11 · 3');
});

it('makes a list for a team that has none, and leaves the others as they are', () => {
  const [held, added] = Lists.mergeNotifications([four], [note(3, 6), note(4, 6)]);
  expect(held).toBe(four);
  expect([added.programId, show(added)]).toEqual([6, '4 3 · 0 · 3']);
});

it('keeps only the lists that the server counts', () => {
  const all = [Lists.newList(null), four, Lists.newList(6)];
  const counted = Lists.applyCounts(all, [
    { programId: 9, count: 2 },
    { programId: team, count: 12 },
  ]);
  expect(counted.map(({ programId, count }) => [programId, count])).toEqual([
    [team, 12],
    [9, 2],
  ]);
  expect(counted[0]).toBe(four);
});

it('removes the kinds that a team has switched off', () => {
  const quiz = new Notification({ ...note(8), notificationType: NotificationType.Quiz });
  const all = Lists.applyCounts([Lists.newList(team, [note(9), quiz])], [{ programId: team, count: 2 }]);
  const [held] = Lists.removeTypes(all, team, [NotificationType.Quiz]);
  expect(show(held)).toBe('9 · 1 · 3');
});
