import { type Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { Store, select } from '@ngxs/store';
import { CalendarFormService } from './calendar-form.service';
import { setDateRules } from './date-rules';
import { EditEventService } from './edit-event.service';
import { type EventDraft, type EventEdit, writeEvent } from './event-draft';
import { type Span, dayOf, spanOf, toDate, toReading, toTime, weekdayOf } from './event-span';
import { EventTimes } from './event-times';
import { clockIn, findDeviceZone, findEventZone, findZone, withZones } from './event-zones';
import type { RepeatRuleDefaults } from './repeat-rule-defaults';
import { followStart, readRepeatSettings } from './repeat-settings';
import { CalendarSyncSelectors } from '../../data/calendars/calendar-sync.selectors';
import { getEventColor } from '../../data/event-color';
import { CALENDAR_EVENT_STATE } from '../../data/open-event/calendar-event.token';
import { KeyEventPermissionSelectors } from '../../data/open-event/calendar-permission.selectors';
import { getReminderTime } from '../../data/reminder-time';
import { AttendingStatus, CalendarEventType, CalendarType, RepeatEnds, RepeatUnit } from '~/core/enums/calendar';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';
import { secInDay, secInHour } from '~/core/helpers/seconds';
import type { CalendarEvent } from '~/core/models/calendar-event';
import { TimeZoneSelectors } from '~/core/session/time-zone.selectors';
import { changedFields } from '~/core/store/changed-fields';

const { canCreate: canCreateKeyEvent } = KeyEventPermissionSelectors;
const secInHalfHour = 1800;
const silently = { emitEvent: false };

type Source = Pick<EventEdit, 'event' | 'series' | 'isDuplicate'>;

/**
 * The form of an event: its groups, its lists, and how one field follows another. It takes the event once, when it is
 * made, and changes nothing of it. To be made where `inject` works.
 */
export class EventForm {
  private readonly forms = inject(CalendarFormService);
  private readonly words = inject(EditEventService);
  private readonly store = inject(Store);

  readonly eventForm = this.forms.createEventForm();
  readonly repeatEventForm = this.forms.createRepeatEventForm();
  readonly reminderEventForm = this.forms.createReminderEventForm();
  readonly timeZoneEventForm = this.forms.createTimeZoneEventForm();
  readonly form = this.forms.createForm(
    this.eventForm,
    this.repeatEventForm,
    this.reminderEventForm,
    this.timeZoneEventForm,
  );

  readonly calendars = select(CalendarSyncSelectors.groupedCalendars);
  private readonly zones = select(TimeZoneSelectors.eventTimeZones);
  /** A select of them compares names: the list is replaced while it shows, and may lack an id. */
  readonly timeZones = computed(() => {
    const zones = this.zones();
    return withZones(zones, findDeviceZone(zones), findEventZone(zones, this.source.event));
  });
  readonly repeatTimeTypeOptions: Signal<ReturnType<EditEventService['getRepeatUnits']>>;
  readonly reminderTimeTypeOptions: Signal<ReturnType<EditEventService['getReminderUnits']>>;
  readonly monthlyTypes = signal<ReturnType<EditEventService['getMonthlyTypes']>>([]);
  readonly isTeamEvent = signal(false);
  readonly isSameDay = signal(true);

  private readonly seriesStart: number;
  private readonly opened: EventDraft;
  /** As they were read or chosen; the form shows what the start makes of them. */
  private settings: RepeatRuleDefaults;
  /** The last one that was complete. */
  private start: number;
  private readonly times: EventTimes;

  /** A new event begins today, unless it belongs to some `day`. */
  constructor(
    private readonly source: Source,
    day?: Dayjs | null,
  ) {
    const { event } = source;
    const span = event.startTime ? spanOf(event, this.zones()) : nextHour(day);
    this.seriesStart = this.findSeriesStart() ?? span.start;
    this.settings = this.readSettings();
    this.start = span.start;
    this.fillEvent(span);
    this.times = new EventTimes(this.eventForm.controls, span);
    this.repeatEventForm.patchValue(this.settings, silently);
    this.fillTimeZone();
    if (event.reminderTime) this.forms.setupReminderEventForm(event.reminderTime, this.reminderEventForm);
    this.followCalendar();
    this.opened = this.readDraft();

    const { every } = this.repeatEventForm.controls;
    const { reminderTime } = this.reminderEventForm.controls;
    this.repeatTimeTypeOptions = behind(every, count => this.words.getRepeatUnits(count));
    this.reminderTimeTypeOptions = behind(reminderTime, count => this.words.getReminderUnits(count));
    setDateRules(this.eventForm, this.repeatEventForm, () => this.times.read());
    this.checkDates();
    this.followFields();
  }

  /** What a save starts from. A date that is missing is taken from the opened event. */
  edit(): EventEdit {
    const { source, seriesStart, opened } = this;
    return { ...source, seriesStart, opened, draft: this.readDraft(), zones: this.zones() };
  }

  /** The event as the form has it, all-day ones on the browser's days. */
  compileData() {
    return writeEvent(this.edit());
  }

  /** All that stands in the form, for `restore`. */
  read() {
    return { values: this.form.getRawValue(), settings: this.settings };
  }

  /** Shows, as changed, what another form of the same event held. It may have gone through JSON. */
  restore({ values, settings }: ReturnType<EventForm['read']>) {
    const { settings: opened } = this;
    const { startDate, startTime, endDate, endTime, untilDate, ...fields } = values.eventForm;
    // The end comes last: it follows the others.
    const times = Object.entries({ startDate, startTime, endDate, endTime, untilDate });
    const revived = Object.fromEntries(times.map(([name, time]) => [name, time && dayjs(time)]));
    this.form.patchValue({ ...values, eventForm: { ...fields, ...revived } });
    this.settings = { ...opened, ...changedFields(settings, opened) };
    this.checkDates();
    this.form.markAsDirty();
  }

  /** For fields that stand beside a choice, and make it when they are used. */
  onRepeatTypeChange(ends: RepeatEnds) {
    const control = this.repeatEventForm.controls.ends;
    if (control.value !== ends) control.setValue(ends);
  }

  private findSeriesStart() {
    const { event, series } = this.source;
    if (!event.originalStartTime) return undefined;
    const { isAllDay } = series ?? event;
    return clockIn(findEventZone(this.zones(), series ?? event).timeZone, isAllDay).toReading(event.originalStartTime);
  }

  private readSettings() {
    const { event, series } = this.source;
    const repeating = event.recurrenceRule ? event : (series ?? event);
    const clock = clockIn(findEventZone(this.zones(), repeating).timeZone, repeating.isAllDay);
    return readRepeatSettings(repeating, this.seriesStart, clock);
  }

  private fillEvent({ start, end }: Span) {
    const { event } = this.source;
    const { defaultColor } = this.store.selectSnapshot(CALENDAR_EVENT_STATE);
    const calendars = this.store.selectSnapshot(CalendarSyncSelectors.allCalendars);
    this.eventForm.patchValue(
      {
        ...event,
        title: event.title ?? null,
        color: getEventColor({ color: event.color || defaultColor, type: event.type }),
        startDate: toDate(start),
        startTime: toTime(start),
        endDate: toDate(end),
        endTime: toTime(end),
        untilDate: toDate(this.settings.untilDay ?? end),
        isInKeyEvents: event.type === CalendarEventType.KeyEvent,
        votingOn: !!event.attendingStatus,
        calendar:
          calendars.find(({ id }) => id === event.calendarId) ??
          this.store.selectSnapshot(CalendarSyncSelectors.syncSystemCalendar),
      },
      silently,
    );
  }

  /** The box is ticked when the event goes by other clocks than the device. */
  private fillTimeZone() {
    const { event } = this.source;
    const zones = this.zones();
    const device = findDeviceZone(zones);
    const timeZone = event.isAllDay ? device : findEventZone(zones, event);
    const isOther = timeZone.timeZone.name !== device.timeZone.name;
    const timeZoneCheckBox = isOther || (!event.isAllDay && !!event.isEnabledTimeZone);
    this.timeZoneEventForm.setValue({ timeZoneCheckBox, timeZone }, silently);
  }

  private followFields() {
    const { calendar, isInKeyEvents, type } = this.eventForm.controls;
    const { ends, repeatTimeType, selectedDays, monthlyType } = this.repeatEventForm.controls;
    this.times.follow(span => this.checkDates(span));
    on(calendar, () => this.followCalendar());
    on(isInKeyEvents, isKeyEvent =>
      type.setValue(isKeyEvent ? CalendarEventType.KeyEvent : CalendarEventType.Private, silently),
    );
    on(ends, ends => this.checkLastDay(ends));
    on(repeatTimeType, unit => unit === RepeatUnit.Week && this.chooseDays([]));
    on(selectedDays, days => this.chooseDays(days ?? []));
    on(monthlyType, monthlyType => this.choose({ monthlyType: monthlyType! }));
  }

  private checkDates(span = this.times.read()) {
    if (span) {
      this.start = span.start;
      this.showSettings(span.start);
    }
    this.isSameDay.set(!!span && dayOf(span.start) === dayOf(span.end));
    EditEventService.updateDatesValidity(this.eventForm);
  }

  /** The day that is offered as the last one may lie before an event that was moved since. */
  private checkLastDay(ends: RepeatEnds | null) {
    const { untilDate, endDate } = this.eventForm.controls;
    const isOver = !!untilDate.value && toReading(untilDate.value) < dayOf(this.start);
    if (ends === RepeatEnds.On && isOver) untilDate.setValue(endDate.value);
    untilDate.updateValueAndValidity();
  }

  private followCalendar() {
    const { calendar } = this.eventForm.controls;
    this.isTeamEvent.set(calendar.value?.calendarType === CalendarType.System);
  }

  /** Without any, the series keeps to the weekday of its start. */
  private chooseDays(days: number[]) {
    const startDay = weekdayOf(this.start);
    this.choose({ startDay, selectedDays: days.length ? days : [startDay] });
  }

  private choose(settings: Partial<RepeatRuleDefaults>) {
    this.settings = { ...this.settings, ...settings };
    this.showSettings(this.start);
  }

  private showSettings(start: number) {
    const { selectedDays, monthlyType } = followStart(this.settings, start);
    this.repeatEventForm.patchValue({ selectedDays, monthlyType }, silently);
    this.monthlyTypes.set(this.words.getMonthlyTypes(start));
  }

  private readDraft(): EventDraft {
    const { startDate, startTime, endDate, endTime, untilDate, calendar, isInKeyEvents, votingOn, ...fields } =
      this.eventForm.getRawValue();
    const { isReminderTime, reminderTime, reminderTimeType } = this.reminderEventForm.getRawValue();
    const isAllDay = !!fields.isAllDay;
    const isPrivate = fields.type === CalendarEventType.KeyEvent && !this.store.selectSnapshot(canCreateKeyEvent);
    const { start, end } = this.times.read() ?? this.opened;
    return {
      start,
      end,
      fields: {
        ...(fields as Partial<CalendarEvent>),
        ...(isPrivate && { type: CalendarEventType.Private }),
        isAllDay,
        needAvailabilityResponse: !!votingOn,
        attendingStatus: votingOn ? AttendingStatus.InProgress : AttendingStatus.NoPoll,
        reminderTime: isReminderTime ? getReminderTime(reminderTime || 1, reminderTimeType) : null,
        isEnabledTimeZone: !isAllDay && this.timeZoneEventForm.getRawValue().timeZoneCheckBox,
      },
      zone: this.readZone(isAllDay).timeZone,
      repeat: this.readRepeat(untilDate ? toReading(untilDate) : dayOf(end)),
    };
  }

  private readZone(isAllDay: boolean) {
    const { timeZoneCheckBox, timeZone } = this.timeZoneEventForm.getRawValue();
    if (isAllDay) return findZone(this.zones(), 'UTC');
    return timeZoneCheckBox && timeZone ? findZone(this.zones(), timeZone.timeZone.name) : findDeviceZone(this.zones());
  }

  private readRepeat(untilDay: number): RepeatRuleDefaults {
    const { every, after, ends, repeatTimeType, isRecurrenceEvent } = this.repeatEventForm.getRawValue();
    return {
      ...this.settings,
      every: toCount(every),
      after: toCount(after),
      ends: ends!,
      repeatTimeType: repeatTimeType!,
      isRecurrenceEvent: !!isRecurrenceEvent,
      untilDay,
    };
  }
}

/** The next full or half hour, for an hour. */
function nextHour(day?: Dayjs | null): Span {
  const now = toReading(dayjs(), dayjs());
  const next = now - (now % secInHalfHour) + secInHalfHour;
  const start = day ? toReading(day) + (next % secInDay) : next;
  return { start, end: start + secInHour };
}

function toCount(value: number | null) {
  return Math.max(1, Math.trunc(Number(value)));
}

/** Words for a number's unit follow the number. */
function behind<Units>(control: AbstractControl<number | null>, getUnits: (count: number) => Units) {
  const count = toSignal(control.valueChanges, { initialValue: control.value });
  return computed(() => getUnits(toCount(count())));
}

function on<Value>(control: AbstractControl<Value>, act: (value: Value) => unknown) {
  control.valueChanges.pipe(takeUntilDestroyed()).subscribe(act);
}
