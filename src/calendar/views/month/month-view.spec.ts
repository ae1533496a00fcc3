import { countLanes, getHiddenStart, getMonthView } from './month-view';
import { madeEvent } from '~/testing/wall-events';
import dayjs from '~/core/helpers/dayjs';

const march = (laneCount: number, ...events: ReturnType<typeof madeEvent>[]) =>
  getMonthView(events, dayjs('2026-03-15'), false, 5 * (50 + 26 * laneCount)).weeks.flat();
const on = (name: string, day: number, time = '10:00') =>
  madeEvent(name, `2026-03-${day} ${time}`, `2026-03-${day} 23:00`);

it.each([
  ['2026-02-10', false, 4],
  ['2026-02-10', true, 6],
  ['2026-03-10', false, 5],
  ['2026-08-10', false, 6],
])('shows the month of %s (six weeks: %s) in %i weeks', (date, isMobile, weeks) => {
  const view = getMonthView([], dayjs(date), isMobile, 600);
  expect(view.weeks.map(week => [week.length, week[0].date.day()])).toEqual(new Array(weeks).fill([7, 0]));
});

it('goes on with a bar in the next week, open where it was cut', () => {
  const bars = march(2, madeEvent('Camp', '2026-03-12 10:00', '2026-03-16 09:00')).flatMap(({ date, bars }) =>
    bars.map(({ event: { isStart, isEnd }, span }) => [date.date(), span, isStart, isEnd]),
  );
  expect(bars).toEqual([
    [12, 3, true, false],
    [15, 2, false, true],
  ]);
});

it('counts an event that ends at midnight to its last day only', () => {
  const days = march(2, madeEvent('Party', '2026-03-10 20:00', '2026-03-11 00:00'));
  expect(days.filter(({ events }) => events.length).map(({ date }) => date.date())).toEqual([10]);
});

it('shows the first events of a day, and a hidden one as soon as a lane is free', () => {
  const days = march(
    2,
    on('C', 10, '12:00'),
    on('B', 10, '11:00'),
    on('A', 10),
    madeEvent('D', '2026-03-10 13:00', '2026-03-12 09:00'),
  );
  const bars = (day: number) =>
    days.find(({ date }) => date.date() === day)!.bars.map(({ event }) => [event.name, event.isStart]);
  expect(bars(10)).toEqual([
    ['A', true],
    ['B', true],
  ]);
  expect(bars(11), 'it began the day before').toEqual([['D', false]]);
  expect(days[9].events.map(({ name }) => name)).toEqual(['A', 'B', 'C', 'D']);
});

it.each([
  ['at the first hidden event', 2, '19:00'],
  ['at the first of all on a phone, which shows none', 0, '10:00'],
  ['as it is when the hidden one began the day before', 3, '00:00'],
])('a day opens %s', (_, laneCount, expected) => {
  const night = madeEvent('Night', '2026-03-09 22:00', '2026-03-10 07:00');
  const events = [on('A', 10), on('B', 10, '12:00'), on('C', 10, '19:00'), night].map(({ event }) => event);
  expect(getHiddenStart({ date: dayjs('2026-03-10'), events }, laneCount).format('HH:mm')).toBe(expected);
});

it.each([
  [49, 0],
  [75, 0],
  [76, 1],
  [128, 3],
])('has in %i pixels room for %i lanes', (height, lanes) => {
  expect(countLanes(height)).toBe(lanes);
});
