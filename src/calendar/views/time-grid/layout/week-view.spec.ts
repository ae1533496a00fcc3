import { getWeekViewLayout } from './week-view';
import { createWallClockEvent } from '~/testing/create-wall-clock-event';
import dayjs from '~/core/helpers/dayjs';

/** Creates an all-day event in the week from Sunday, 1 March 2026. */
const createAllDayEvent = (name: string, first: number, last = first) =>
  createWallClockEvent(name, `2026-03-0${first} 00:00`, `2026-03-0${last} 23:59`, { isAllDay: true });
const getTestWeek = (...events: ReturnType<typeof createWallClockEvent>[]) =>
  getWeekViewLayout(events, dayjs('2026-03-04 12:00'));
const getBars = ({ allDays }: ReturnType<typeof getTestWeek>) =>
  allDays.bars.map(({ event, day, lane, span }) => [event.name, day, lane, span]);

it('in the week view, an all-day event uses the first row that is free on its days', () => {
  const view = getTestWeek(createAllDayEvent('X', 2), createAllDayEvent('Y', 2, 4), createAllDayEvent('Z', 3));
  expect(getBars(view)).toEqual([
    ['X', 1, 0, 1],
    ['Y', 1, 1, 3],
    ['Z', 2, 0, 1],
  ]);
});

it('the week view shows at most three all-day events per day and the number of hidden ones', () => {
  const view = getTestWeek(
    createAllDayEvent('A', 4),
    createAllDayEvent('B', 4),
    createAllDayEvent('C', 4),
    createAllDayEvent('D', 4, 5),
  );
  expect(view.allDays.laneCount).toBe(3);
  expect(view.allDays.hiddenCounts).toEqual([0, 0, 0, 1, 0, 0, 0]);
  expect(getBars(view).at(-1)).toEqual(['D', 4, 0, 1]);
});

it.each([
  ['first week', '2026-03-04', 4, 3],
  ['second week', '2026-03-11', 0, 3],
])('an all-day event over several weeks is cut off at the edges of the visible week (%s)', (_, date, day, span) => {
  const camp = createWallClockEvent('Camp', '2026-03-05 00:00', '2026-03-10 23:59', { isAllDay: true });
  const [bar] = getWeekViewLayout([camp], dayjs(date)).allDays.bars;
  expect([bar.day, bar.span]).toEqual([day, span]);
});

it('a timed event is shown with the all-day events on the days that it covers completely', () => {
  const view = getTestWeek(createWallClockEvent('Journey', '2026-03-02 20:00', '2026-03-04 08:00'));
  expect(view.blocks.map(({ length }) => length)).toEqual([0, 1, 0, 1, 0, 0, 0]);
  expect(getBars(view)).toEqual([['Journey', 2, 0, 1]]);
});

it('an event that lasts past midnight fills the width of the second day if no other event overlaps there', () => {
  const view = getTestWeek(
    createWallClockEvent('Night', '2026-03-03 22:00', '2026-03-04 01:00'),
    createWallClockEvent('Talk', '2026-03-03 22:00', '2026-03-03 23:00'),
  );
  expect([view.blocks[2][0].columns, view.blocks[3][0].columns]).toEqual([2, 1]);
});
