import {
  extractRepeatableEventsStartAndEndDates,
  getCalendarEventsFilter,
  getKeyEventsFilter,
  getWeekPeriod,
} from './calendar-periods';
import { changePeriod, checkSelectedDate, onSwipe } from './period-steps';
import { getCurrentTitle } from './view-titles';
import { CalendarView, KeyEventsViewMode } from '~/core/enums/calendar';
import dayjs from '~/core/helpers/dayjs';
import type { CalendarEventsFilter } from '~/core/models/calendar-events-filter';

const { Day, Week, Month, Year } = CalendarView;
const formatTime = (date: dayjs.Dayjs) => date.format('YYYY-MM-DD HH:mm:ss');

beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 4, 20, 15) }));
afterEach(() => {
  vi.useRealTimers();
  dayjs.locale('en');
});

describe.each(['en', 'ru'])('calendar periods (language: %s)', language => {
  beforeEach(async () => {
    if (language === 'ru') await import('dayjs/locale/ru');
    dayjs.locale(language);
  });

  it.each([
    ['day view', Day, false, false, '2026-02-11 00:00:00', '2026-02-11 23:59:59'],
    ['week view', Week, false, false, '2026-02-08 00:00:00', '2026-02-14 23:59:59'],
    ['month view', Month, false, false, '2026-02-01 00:00:00', '2026-02-28 23:59:59'],
    ['month view on phones', Month, true, false, '2026-02-01 00:00:00', '2026-03-14 23:59:59'],
    ['key events of a month', Month, false, true, '2026-02-01 00:00:00', '2026-02-28 23:59:59'],
    ['key events of a year', Year, false, true, '2026-02-01 00:00:00', '2027-05-01 00:00:00'],
  ])(
    'each view of the calendar shows whole days, weeks or months around the selected date (%s)',
    (_, view, isMobile, isKeyEvents, start, end) => {
      const date = dayjs('2026-02-11T10:00');
      const { startDate, endDate } = extractRepeatableEventsStartAndEndDates(date, isMobile, isKeyEvents, view);
      expect([startDate, endDate].map(formatTime)).toEqual([start, end]);
    },
  );

  it('selecting a date opens another period only if the date is outside the visible day, week or month', () => {
    const sunday = dayjs('2026-02-01');
    const saturday = dayjs('2026-01-31');
    expect([Day, Week, Month, Year].map(view => checkSelectedDate(sunday, view, saturday))).toEqual([
      true,
      true,
      true,
      false,
    ]);
    expect(checkSelectedDate(sunday, Week, dayjs('2026-02-07'))).toBe(false);
  });

  it('the Next arrow of the calendar selects the next day, or the first day of the next week or month', () => {
    const date = dayjs('2026-01-31T10:00');
    expect([Month, Week, Day].map(view => formatTime(changePeriod(1, view, date)))).toEqual([
      '2026-02-01 00:00:00',
      '2026-02-01 00:00:00',
      '2026-02-01 10:00:00',
    ]);
  });

  it('a swipe to the left in the calendar moves on by one day, week or month', () => {
    const date = dayjs('2026-01-31T10:00');
    expect([Month, Week, Day].map(view => formatTime(onSwipe(view, -1, date)))).toEqual([
      '2026-02-28 10:00:00',
      '2026-02-07 10:00:00',
      '2026-02-01 10:00:00',
    ]);
  });
});

it('a week starts at midnight even if the clocks skip midnight on one of its days', () => {
  vi.stubEnv('TZ', 'Africa/Cairo');
  const friday = dayjs('2026-04-24T15:00');
  expect(formatTime(friday.startOf('day'))).toBe('2026-04-24 01:00:00');
  expect(formatTime(getWeekPeriod(friday).startDate)).toBe('2026-04-19 00:00:00');
  vi.unstubAllEnvs();
});

describe('the period that is requested from the server for 11 February', () => {
  const date = dayjs('2026-02-11');
  const formatPeriod = ({ startTime, endTime }: CalendarEventsFilter) =>
    [startTime, endTime].map(time => dayjs.unix(time).format('YYYY-MM-DD'));

  it('the board of key events requests the events of the selected month', () => {
    expect(formatPeriod(getKeyEventsFilter(date, KeyEventsViewMode.Board))).toEqual(['2026-02-01', '2026-02-28']);
  });

  it('the table of key events requests the events of one year, starting with the current month', () => {
    expect(formatPeriod(getKeyEventsFilter(date, KeyEventsViewMode.List))).toEqual(['2026-05-01', '2027-05-01']);
  });

  it('the calendar requests the events of a single month even in its year view', () => {
    expect(formatPeriod(getCalendarEventsFilter(date, Year, false))).toEqual(['2026-02-01', '2026-02-28']);
  });
});

it('the title of the calendar names the visible day, week or month', () => {
  expect([Day, Week, Month].map(view => getCurrentTitle(view, dayjs('2024-01-08')))).toEqual([
    'Monday January 8, 2024',
    'January 7 - January 13, 2024',
    'January 2024',
  ]);
});
