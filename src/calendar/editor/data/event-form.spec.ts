import type { EventForm } from './event-form';
import {
  CalendarEventType,
  CalendarType,
  MonthlyRepeatType,
  ReminderUnit,
  RepeatEnds,
  RepeatUnit,
} from '~/core/enums/calendar';
import dayjs from '~/core/helpers/dayjs';
import { Calendar } from '~/core/models/calendar';
import { openEventForm, enterEventEnd, enterEventStart } from '~/testing/event-form';

const toUnixTime = (time: string) => dayjs(time).unix();
const text = (moment: number) => dayjs.unix(moment).format('MM-DD HH:mm');

function formatTimes(form: EventForm) {
  const { startTime, endTime } = form.compileData();
  return [startTime, endTime].map(text).join(' – ');
}

function getErrors({ eventForm }: EventForm) {
  const named = Object.entries(eventForm.controls).filter(([name, { errors }]) => name !== 'title' && errors);
  return Object.fromEntries(named.map(([name, { errors }]) => [name, Object.keys(errors!).join()]));
}

beforeEach(() => void vi.stubEnv('TZ', 'Europe/Berlin'));
afterEach(() => {
  vi.unstubAllEnvs();
  vi.useRealTimers();
});

it.each([
  ['10:00', '03-10 10:30 – 03-10 11:30'],
  ['10:07', '03-10 10:30 – 03-10 11:30'],
  ['10:45', '03-10 11:00 – 03-10 12:00'],
  ['23:50', '03-11 00:00 – 03-11 01:00'],
])('a new event starts at the next full or half hour (created at %s)', (now, expected) => {
  vi.useFakeTimers({ now: new Date(`2026-03-10T${now}`) });
  expect(formatTimes(openEventForm())).toBe(expected);
});

const google = new Calendar({ id: 9, name: 'Private', calendarType: CalendarType.Google });

it('an event counts as a team event only while the team calendar is selected', () => {
  const form = openEventForm();
  const { calendar } = form.eventForm.controls;
  for (const chosen of [google, new Calendar({ calendarType: CalendarType.System }), google]) {
    calendar.setValue(chosen);
    expect(form.isTeamEvent()).toBe(chosen !== google);
  }
});

describe('an event from 10:30 to 11:30', () => {
  const open = () =>
    openEventForm({ startTime: toUnixTime('2026-03-10 10:30'), endTime: toUnixTime('2026-03-10 11:30') });

  it.each([
    ['2026-03-10 11:00', '03-10 11:00 – 03-10 11:30'],
    ['2026-03-10 12:00', '03-10 12:00 – 03-10 13:00'],
    ['2026-03-28 23:00', '03-28 23:00 – 03-29 00:00'],
  ])('the end of an event only moves if the start is moved past it (new start %s)', (start, expected) => {
    const form = open();
    enterEventStart(form, start);
    expect(formatTimes(form)).toBe(expected);
    expect(getErrors(form)).toEqual({});
  });

  it.each([
    ['2026-03-10 10:30', { startTime: 'customEquallyError', endTime: 'customEquallyError' }],
    ['2026-03-10 10:00', { startTime: 'customErrorTime' }],
    ['2026-03-09 12:00', { startDate: 'customError' }],
    ['2026-03-11 10:30', {}],
  ])('the end of an event must be after its start (end %s)', (end, expected) => {
    const form = open();
    enterEventEnd(form, end);
    expect(getErrors(form)).toEqual(expected);
  });

  it('an event gets its previous times back when "All day" is deselected', () => {
    const form = open();
    const { isAllDay } = form.eventForm.controls;
    isAllDay.setValue(true);
    expect(formatTimes(form)).toBe('03-10 00:00 – 03-10 23:59');
    isAllDay.setValue(false);
    expect(formatTimes(form)).toBe('03-10 10:30 – 03-10 11:30');
  });

  it.each([
    ['2026-03-05 10:30', '03-05 10:30 – 03-05 11:30'],
    ['2026-03-12 11:00', '03-12 11:00 – 03-12 11:30'],
  ])('the end date of an event moves with its start date (new start %s)', (start, expected) => {
    const form = open();
    enterEventStart(form, start);
    expect(formatTimes(form)).toBe(expected);
  });

  it('the suggested last day of a series isn’t before its start', () => {
    const form = open();
    enterEventStart(form, '2026-05-05 10:30');
    form.onRepeatTypeChange(RepeatEnds.On);
    expect(form.eventForm.value.untilDate!.format('MM-DD')).toBe('05-05');
  });

  it('the end date of a series is required only while the series is set to end on a date', () => {
    const form = open();
    form.onRepeatTypeChange(RepeatEnds.On);
    form.eventForm.controls.untilDate.setValue(null);
    expect(getErrors(form)).toEqual({ untilDate: 'customUntilError' });
    form.repeatEventForm.controls.ends.setValue(RepeatEnds.Never);
    expect(getErrors(form)).toEqual({});
  });
});

describe('a new event at ten past eleven in the evening', () => {
  const open = () => {
    vi.useFakeTimers({ now: new Date('2026-03-10T23:10') });
    return openEventForm();
  };
  const date = (text: string) => dayjs(text);
  const hour = (text: string) => dayjs(`2001-01-01 ${text}`);

  it.each<[string, (controls: EventForm['eventForm']['controls']) => void, string]>([
    [
      'start changed before the end',
      ({ startDate, startTime, endTime }) => {
        startDate.setValue(date('2026-03-11'));
        startTime.setValue(hour('10:00'));
        endTime.setValue(hour('11:00'));
      },
      '03-11 10:00 – 03-11 11:00',
    ],
    [
      'end changed before the start',
      ({ startDate, startTime, endTime }) => {
        endTime.setValue(hour('11:00'));
        startTime.setValue(hour('10:00'));
        startDate.setValue(date('2026-03-11'));
      },
      '03-11 10:00 – 03-11 11:00',
    ],
    ['"All day" selected', ({ isAllDay }) => isAllDay.setValue(true), '03-10 00:00 – 03-10 23:59'],
    [
      '"All day" selected and deselected',
      ({ isAllDay, startDate }) => {
        isAllDay.setValue(true);
        startDate.setValue(date('2026-03-12'));
        isAllDay.setValue(false);
      },
      '03-12 23:30 – 03-13 00:30',
    ],
    [
      'end date chosen',
      ({ endDate, endTime }) => {
        endDate.setValue(date('2026-03-12'));
        endTime.setValue(hour('23:45'));
      },
      '03-10 23:30 – 03-12 23:45',
    ],
  ])(
    'the end date of an event is adjusted to its times unless the user has chosen an end date (%s)',
    (_, change, expected) => {
      const form = open();
      change(form.eventForm.controls);
      expect(formatTimes(form)).toBe(expected);
    },
  );
});

it('an overnight event still ends on the next day when its end time changes', () => {
  const form = openEventForm({ startTime: toUnixTime('2026-03-13 17:00'), endTime: toUnixTime('2026-03-14 10:00') });
  form.eventForm.controls.endTime.setValue(dayjs('2001-01-01 18:00'));
  expect(formatTimes(form)).toBe('03-13 17:00 – 03-14 18:00');
});

it('an event of three days still lasts three days when its times change', () => {
  const form = openEventForm({ startTime: toUnixTime('2026-03-10 10:00'), endTime: toUnixTime('2026-03-12 12:00') });
  form.eventForm.controls.endTime.setValue(dayjs('2001-01-01 17:00'));
  expect(formatTimes(form)).toBe('03-10 10:00 – 03-12 17:00');
  form.eventForm.controls.isAllDay.setValue(true);
  form.eventForm.controls.startDate.setValue(dayjs('2026-03-09'));
  expect(formatTimes(form)).toBe('03-09 00:00 – 03-11 23:59');
});

it('the option "on the last Tuesday of the month" is offered only for events in the last week of a month', () => {
  const { OnDate, OnCount, OnLastDate } = MonthlyRepeatType;
  const form = openEventForm({
    startTime: toUnixTime('2025-04-29 10:00'),
    endTime: toUnixTime('2025-04-29 11:00'),
    recurrenceRule: 'FREQ=MONTHLY;BYDAY=-1TU',
  });
  const offered = () => [form.monthlyTypes().map(({ id }) => id), form.repeatEventForm.value.monthlyType];
  expect(offered()).toEqual([[OnDate, OnCount, OnLastDate], OnLastDate]);
  enterEventStart(form, '2025-04-15 10:00');
  expect(offered()).toEqual([[OnDate, OnCount], OnCount]);
  enterEventStart(form, '2025-04-30 10:00');
  expect(offered()).toEqual([[OnDate, OnCount, OnLastDate], OnLastDate]);
});

it('a weekly series without selected weekdays repeats on the weekday of its start', () => {
  const form = openEventForm({ startTime: toUnixTime('2026-03-10 10:00'), endTime: 0, recurrenceRule: 'FREQ=WEEKLY' });
  const { selectedDays, repeatTimeType } = form.repeatEventForm.controls;
  expect(selectedDays.value).toEqual([2]);
  selectedDays.setValue([]);
  expect(selectedDays.value).toEqual([2]);
  selectedDays.setValue([2, 4]);
  repeatTimeType.setValue(RepeatUnit.Month);
  repeatTimeType.setValue(RepeatUnit.Week);
  expect(selectedDays.value).toEqual([2]);
  form.eventForm.controls.endDate.setValue(null);
  enterEventStart(form, '2026-03-12 10:00');
  enterEventEnd(form, '2026-03-12 11:00');
  expect(selectedDays.value).toEqual([4]);
});

it.each([
  // Columns: time zone of the device, time zone of a new event, whether the server's list contains this time zone
  ['Europe/Kiev', 'Europe/Kyiv', true],
  ['Asia/Calcutta', 'Asia/Kolkata', true],
  ['Europe/Vienna', 'Europe/Berlin', true],
  ['Asia/Kathmandu', 'Asia/Kat', false],
  ['Africa/Cairo', 'Africa/Cairo', false],
])('a new event gets the time zone of the device (%s)', (device, name, isListed) => {
  vi.stubEnv('TZ', device);
  const savedEvent = openEventForm().compileData();
  expect(savedEvent.timeZone!.name).toContain(name);
  expect(!!savedEvent.timeZoneId).toBe(isListed);
  const { timeZoneCheckBox, timeZone } = openEventForm(savedEvent).timeZoneEventForm.getRawValue();
  expect(timeZoneCheckBox).toBe(false);
  expect(timeZone!.timeZone.name).toBe(savedEvent.timeZone!.name);
});

it('the event editor shows the times of an event in the event’s own time zone', () => {
  vi.stubEnv('TZ', 'America/New_York');
  const startTime = toUnixTime('2026-03-29T00:30Z');
  const form = openEventForm({
    startTime,
    endTime: startTime + 3600,
    recurrenceRule: 'DTSTART;TZID=Europe/Moscow:20260329T033000\nRRULE:FREQ=DAILY',
  });
  const { startDate, startTime: time } = form.eventForm.value;
  expect([startDate!.format('MM-DD'), time!.format('HH:mm')]).toEqual(['03-29', '03:30']);
  expect(form.timeZoneEventForm.value.timeZoneCheckBox).toBe(true);
});

it.each([
  [90, 1.5, ReminderUnit.Minute],
  [88_200, 1470, ReminderUnit.Minute],
  [90_000, 25, ReminderUnit.Hour],
  [691_200, 8, ReminderUnit.Day],
  [1_209_600, 2, ReminderUnit.Week],
])(
  'a reminder time is shown in hours, days or weeks only if it is a whole number of them (%i seconds)',
  (reminderTime, amount, unit) => {
    const form = openEventForm({ reminderTime });
    expect(form.reminderEventForm.value).toEqual({
      isReminderTime: true,
      reminderTime: amount,
      reminderTimeType: unit,
    });
    expect(form.compileData().reminderTime).toBe(reminderTime);
  },
);

it('deselecting "Reminder" removes the reminder of an event', () => {
  const form = openEventForm({ reminderTime: 90_000 });
  form.reminderEventForm.controls.isReminderTime.setValue(false);
  expect(form.compileData().reminderTime).toBeNull();
});

it('an empty repeat interval, number of occurrences or reminder time counts as 1', () => {
  const form = openEventForm();
  form.reminderEventForm.patchValue({ isReminderTime: true, reminderTime: null });
  form.repeatEventForm.patchValue({ isRecurrenceEvent: true, every: null, ends: RepeatEnds.After, after: null });
  const { reminderTime, recurrenceRule } = form.compileData();
  expect([reminderTime, recurrenceRule!.split('RRULE:')[1]]).toEqual([60, 'FREQ=DAILY;COUNT=1']);
});

it('an event is invalid if its title consists of spaces', () => {
  const form = openEventForm({ title: 'Cup' });
  expect(form.form.valid).toBe(true);
  form.eventForm.controls.title.setValue(' \u00a0');
  expect(form.form.valid).toBe(false);
});

it('an event with a repeat interval of 0 is invalid, even while the field for the interval is hidden', () => {
  const form = openEventForm({ title: 'Cup' });
  form.repeatEventForm.controls.every.setValue(0);
  expect(form.form.valid).toBe(false);
});

it.each([
  ['with this right', true, CalendarEventType.KeyEvent],
  ['without this right', false, CalendarEventType.Private],
])(
  'an event is saved as a key event only if the user has the right to create key events (%s)',
  (_, canCreate, type) => {
    const form = openEventForm({ type: CalendarEventType.KeyEvent }, null, canCreate);
    expect(form.eventForm.value.color).toBe('#ff9800');
    expect(form.eventForm.value.isInKeyEvents).toBe(true);
    expect(form.compileData().type).toBe(type);
  },
);

it('a saved event has the same values when it is opened in the editor again', () => {
  const form = openEventForm();
  form.eventForm.controls.isAllDay.setValue(true);
  enterEventStart(form, '2026-03-10 10:00');
  form.repeatEventForm.patchValue({ isRecurrenceEvent: true, every: 3, ends: RepeatEnds.After, after: 4 });
  const savedEvent = form.compileData();
  const reopened = openEventForm(savedEvent);
  expect(reopened.repeatEventForm.value).toMatchObject({ isRecurrenceEvent: true, every: 3, after: 4 });
  expect(reopened.compileData()).toEqual(savedEvent);
});

it('an event can be edited further after its unsaved changes were restored', () => {
  const startTime = toUnixTime('2026-03-10 10:00');
  const series = { startTime, endTime: startTime + 3600, recurrenceRule: 'FREQ=MONTHLY;BYDAY=1TU,3TU' };
  const open = () => openEventForm(series);
  const form = open();
  form.eventForm.patchValue({ title: 'Camp', isAllDay: true });
  enterEventStart(form, '2026-03-12 10:00');
  const [storedValues, savedEvent] = [JSON.stringify(form.readFormValues()), form.compileData()];
  const reopened = open();
  reopened.restoreFormValues(JSON.parse(storedValues));
  expect(reopened.compileData()).toEqual(savedEvent);
  reopened.eventForm.controls.isAllDay.setValue(false);
  enterEventStart(reopened, '2026-03-10 10:00');
  expect(formatTimes(reopened)).toBe('03-10 10:00 – 03-10 11:00');
  expect(reopened.compileData().recurrenceRule).toContain('BYDAY=1TU,3TU');
});

it('entering the same values again in the event editor doesn’t count as a change', () => {
  const startTime = toUnixTime('2026-03-10 10:00');
  const form = openEventForm({ startTime, endTime: startTime + 3600, recurrenceRule: 'FREQ=WEEKLY;BYDAY=TU' });
  const before = form.getEventEdit();
  form.eventForm.patchValue({ ...form.eventForm.getRawValue() });
  expect(form.getEventEdit()).toEqual(before);
  expect(form.getEventEdit().draft.repeat.selectedDays).toBe(before.opened.repeat.selectedDays);
});
