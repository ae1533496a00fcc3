import 'dayjs/locale/ru';
import dayjs from './dayjs';
import { getIndexInTimeList, parseTypedTime, splitDayByIntervals, type TimeListLimits } from './time-list';

const durationTexts = { minsText: 'mins', hrText: 'hr', hrsText: 'hrs' };

afterEach(() => void dayjs.locale('en'));

function getListedTimes(limits: TimeListLimits) {
  return splitDayByIntervals(limits).map(({ time, duration }) => `${time} ${duration}`.trim());
}

function createDateTime(time: string, day = '2026-03-07') {
  return dayjs(`${day}T${time}`);
}

it('the list of times contains the whole day in steps of half an hour', () => {
  const times = getListedTimes({});
  expect([times.length, times[0], times[1], times.at(-1)]).toEqual([48, '12:00 AM', '12:30 AM', '11:30 PM']);
});

it('the list of end times shows the duration since the start time, in the user’s language', () => {
  const startTime = createDateTime('10:00');
  expect(getListedTimes({ startTime, ...durationTexts }).slice(0, 3)).toEqual([
    '10:30 AM 30 mins',
    '11:00 AM 1 hr',
    '11:30 AM 1.5 hrs',
  ]);
  dayjs.locale('ru');
  expect(getListedTimes({ startTime, hrsText: 'ч' })[2]).toBe('11:30 1,5 ч');
});

const today = dayjs().format('YYYY-MM-DD');

it.each([
  ['an end on the half hour', undefined, createDateTime('17:00', today), '4:30 PM'],
  ['an end between two half hours', undefined, createDateTime('17:15:40', today), '5:00 PM'],
  ['an end with seconds', undefined, createDateTime('17:00:40', today), '4:30 PM'],
  ['a start and an end', createDateTime('16:10'), createDateTime('17:15'), '5:10 PM 1 hr'],
  ['a start shortly before midnight', createDateTime('23:29'), undefined, '11:59 PM 30 mins'],
])(
  'the time picker lists only times before its end time, or before midnight (%s)',
  (_case, startTime, endTime, lastTime) => {
    expect(getListedTimes({ startTime, endTime, ...durationTexts }).at(-1)).toBe(lastTime);
  },
);

it.each([
  ['the end is on another day than today', undefined, createDateTime('17:00', '2020-01-01')],
  ['the end is on the day after the start', createDateTime('16:10'), createDateTime('17:15', '2026-03-08')],
  ['the end is before the start', createDateTime('16:10'), createDateTime('15:00')],
  ['the start is half an hour before midnight', createDateTime('23:30'), undefined],
])(
  'the time picker lists no times if the start is too late or the end is on another day (%s)',
  (_case, startTime, endTime) => {
    expect(getListedTimes({ startTime, endTime, ...durationTexts })).toEqual([]);
  },
);

it.each([
  ['5:20 PM, in a list of the whole day', '17:20', undefined, '5:00 PM'],
  ['5:20 PM, in a list that starts at 4:00 PM', '17:20', '16:00', '5:00 PM 1 hr'],
  ['4:40 PM, in a list that starts at 4:10 PM', '16:40', '16:10', '4:40 PM 30 mins'],
])('the time picker scrolls to a listed time near the typed time (%s)', (_case, time, start, text) => {
  const startTime = start ? createDateTime(start) : null;
  const listedTimes = getListedTimes({ startTime, ...durationTexts });
  expect(listedTimes[getIndexInTimeList(createDateTime(time), startTime)]).toBe(text);
});

it.each([
  ['5:30 PM', '17:30'],
  ['10:30 AM 30 mins', '10:30'],
  ['11:30 1,5 ч', '11:30'],
  ['12:00 AM', '00:00'],
  ['12:05 pm', '12:05'],
  [' 5pm', '17:00'],
  ['17.30', '17:30'],
  ['1730', '17:30'],
  ['930', '09:30'],
  ['7', '07:00'],
])('the time picker understands times in several notations (%s)', (text, expected) => {
  const time = parseTypedTime(text)!;
  expect(time.format('HH:mm')).toBe(expected);
  expect([time.isSame(dayjs(), 'day'), time.second(), time.millisecond()]).toEqual([true, 0, 0]);
});

it.each([
  ['an hour after midnight', '24:00'],
  ['too many minutes', '5:60'],
  ['too many digits', '12345'],
  ['a word', 'noon'],
  ['no text', ''],
])('the time picker rejects a typed text that isn’t a time (%s)', (_case, text) => {
  expect(parseTypedTime(text)).toBeNull();
});
