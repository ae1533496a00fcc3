import { formatKeyEventDates } from './format-key-event-dates';

const toUnixTime = (time: string) => new Date(`2026-${time}`).getTime() / 1000;

it.each([
  ['one hour', '07-05T10:00', '07-05T11:00', { date: '5', day: 'Sun', time: '10:00 am - 11:00 am' }],
  ['25 hours', '07-05T10:00', '07-06T11:00', { date: '5 - 6', day: 'Sun - Mon', time: '10:00 am - 11:00 am (6)' }],
  ['23 hours', '07-05T10:00', '07-06T09:00', { date: '5 - 6', day: 'Sun - Mon', time: '10:00 am - 9:00 am' }],
  ['one month', '07-05T10:00', '08-05T10:00', { date: '5', day: 'Sun - Wed', time: '10:00 am (5)' }],
])(
  'the key events table shows the end of an event only if it differs from the start (%s)',
  (_, start, end, expected) => {
    expect(formatKeyEventDates({ startTime: toUnixTime(start), endTime: toUnixTime(end) })).toEqual(expected);
  },
);
