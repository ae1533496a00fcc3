import { countEventsThatFit, getStartOfFirstHiddenEvent, getMonthView } from './month-view';
import { createWallClockEvent } from '~/testing/create-wall-clock-event';
import dayjs from '~/core/helpers/dayjs';

const getDaysOfMarch = (laneCount: number, ...events: ReturnType<typeof createWallClockEvent>[]) =>
  getMonthView(events, dayjs('2026-03-15'), false, 5 * (50 + 26 * laneCount)).weeks.flat();
const createMarchEvent = (name: string, day: number, time = '10:00') =>
  createWallClockEvent(name, `2026-03-${day} ${time}`, `2026-03-${day} 23:00`);

it.each([
  ['February 2026', '2026-02-10', false, 4],
  ['February 2026 on phones', '2026-02-10', true, 6],
  ['March 2026', '2026-03-10', false, 5],
  ['August 2026', '2026-08-10', false, 6],
])('the month view shows all weeks of a month, and always six weeks on phones (%s)', (_, date, isMobile, weeks) => {
  const view = getMonthView([], dayjs(date), isMobile, 600);
  expect(view.weeks.map(week => [week.length, week[0].date.day()])).toEqual(new Array(weeks).fill([7, 0]));
});

it('the month view splits an event that continues in the next week into two bars', () => {
  const bars = getDaysOfMarch(2, createWallClockEvent('Camp', '2026-03-12 10:00', '2026-03-16 09:00')).flatMap(
    ({ date, bars }) => bars.map(({ event: { isStart, isEnd }, span }) => [date.date(), span, isStart, isEnd]),
  );
  expect(bars).toEqual([
    [12, 3, true, false],
    [15, 2, false, true],
  ]);
});

it('in the month view, an event that ends at midnight doesn’t appear on the next day', () => {
  const days = getDaysOfMarch(2, createWallClockEvent('Party', '2026-03-10 20:00', '2026-03-11 00:00'));
  expect(days.filter(({ events }) => events.length).map(({ date }) => date.date())).toEqual([10]);
});

it('the month view shows an event from its second day on if the first day has no space for it', () => {
  const days = getDaysOfMarch(
    2,
    createMarchEvent('C', 10, '12:00'),
    createMarchEvent('B', 10, '11:00'),
    createMarchEvent('A', 10),
    createWallClockEvent('D', '2026-03-10 13:00', '2026-03-12 09:00'),
  );
  const getBarsOfDay = (day: number) =>
    days.find(({ date }) => date.date() === day)!.bars.map(({ event }) => [event.name, event.isStart]);
  expect(getBarsOfDay(10)).toEqual([
    ['A', true],
    ['B', true],
  ]);
  expect(getBarsOfDay(11), 'D started the day before').toEqual([['D', false]]);
  expect(days[9].events.map(({ name }) => name)).toEqual(['A', 'B', 'C', 'D']);
});

it.each([
  ['two of four events are visible', 2, '19:00'],
  ['no events are visible on phones', 0, '10:00'],
  ['the hidden event started the day before', 3, '00:00'],
])('the “more events” button opens the day at the start of its first hidden event (%s)', (_, laneCount, expected) => {
  const night = createWallClockEvent('Night', '2026-03-09 22:00', '2026-03-10 07:00');
  const events = [
    createMarchEvent('A', 10),
    createMarchEvent('B', 10, '12:00'),
    createMarchEvent('C', 10, '19:00'),
    night,
  ].map(({ event }) => event);
  expect(getStartOfFirstHiddenEvent({ date: dayjs('2026-03-10'), events }, laneCount).format('HH:mm')).toBe(expected);
});

it.each([
  [49, 0],
  [75, 0],
  [76, 1],
  [128, 3],
])('a day of the month view shows as many events as fit into its height (%i pixels)', (height, lanes) => {
  expect(countEventsThatFit(height)).toBe(lanes);
});
