import { canJoin } from './join-rules';
import { CalendarEventItem } from '~/core/models/calendar-event-item';

const now = 1_782_900_000;
const series = { recurrenceRule: 'FREQ=WEEKLY' };

it.each([
  ['an event in whose meeting somebody is', {}, true],
  ['a series: the meeting may be that of another date', series, false],
  ['a changed date of a series, which has a meeting of its own', { ...series, recurrenceEventId: 5 }, true],
  ['an event without calls', { isEnabledVideoCalls: false }, false],
])('offers a running call outside its hours for %s', (_, fields, expected) => {
  const tomorrow = { startTime: now + 86_400, endTime: now + 90_000 };
  const event = new CalendarEventItem({ id: 7, isEnabledVideoCalls: true, ...tomorrow, ...fields });
  expect(canJoin(event, { canDoVideoCalls: true, activeIds: [7], now })).toBe(expected);
  expect(canJoin(event, { canDoVideoCalls: false, activeIds: [7], now })).toBe(false);
});
