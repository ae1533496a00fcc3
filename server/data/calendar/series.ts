import { EventOverrideStatus } from '../../../src/core/enums/calendar';
import { found, refuse } from '../../refusal';
import { now } from '../time';
import type { World } from '../world';
import type { Calendar } from './calendars';
import { countOf, endedBefore, startsOf, withCount } from './dates';
import { addEvent, eventById, type CalendarEvent } from './events';

/** The rows that stand for single dates of it. */
export const changedDatesOf = (world: World, series: CalendarEvent) =>
  world.events.filter(({ recurrenceEventId }) => recurrenceEventId === series.id);

/** Of a date that was changed: its series. Of anything else: itself. */
export const seriesOf = (world: World, event: CalendarEvent) => eventById(world, event.recurrenceEventId) ?? event;

/** The row for one date of a series, which begins as a copy of it. */
function dateOf(world: World, series: CalendarEvent, originalStartTime: number) {
  const former = changedDatesOf(world, series).find(row => row.originalStartTime === originalStartTime);
  if (former) return former;
  const [startTime] = startsOf(series, originalStartTime, originalStartTime);
  found(startTime, 'This date is no longer in the series.');
  const { id, ...details } = series;
  return addEvent(world, {
    ...details,
    startTime,
    endTime: startTime + series.endTime - series.startTime,
    answers: { ...series.answers },
    recurrenceEventId: id,
    originalStartTime,
    untilTime: null,
  });
}

export function changeDate(world: World, series: CalendarEvent, date: number, changes: Partial<CalendarEvent>) {
  const row = dateOf(world, series, date);
  if (row.eventOverrideStatus === EventOverrideStatus.Remove) refuse(404, 'This date has been cancelled.');
  return Object.assign(row, changes, { eventOverrideStatus: EventOverrideStatus.Edit, updateTime: now() });
}

export function removeDate(world: World, series: CalendarEvent, date: number) {
  const row = dateOf(world, series, date);
  const times = { startTime: date, endTime: date + series.endTime - series.startTime, isAllDay: series.isAllDay };
  return Object.assign(row, times, { eventOverrideStatus: EventOverrideStatus.Remove, updateTime: now() });
}

export const isFirstDate = (series: CalendarEvent, date: number) =>
  !startsOf(series, series.startTime, date - 1).length;

/** Ends it before one of its dates, takes back what was changed from there on, and tells how many dates stay. */
export function cutSeries(world: World, series: CalendarEvent, cut: number) {
  const kept = startsOf(series, series.startTime, cut - 1);
  if (!kept.length) refuse(400, 'The series has no date before this one.');
  Object.assign(series, endedBefore(series, cut, kept.at(-1)!), { updateTime: now() });
  removeEvents(
    world,
    changedDatesOf(world, series).filter(({ originalStartTime }) => originalStartTime! >= cut),
  );
  return kept.length;
}

/** From one date on another series takes over. The two have as many dates as the one had, unless that was changed. */
export function splitSeries(world: World, series: CalendarEvent, cut: number, changes: Partial<CalendarEvent>) {
  const count = countOf(series);
  const keptCount = cutSeries(world, series, cut);
  const { id, ...details } = series;
  const next = addEvent(world, { ...details, answers: { ...series.answers }, ...changes, updateTime: now() });
  if (count && countOf(next) === count) Object.assign(next, withCount(next, count - keptCount));
  return next;
}

/** With their events. */
export function removeCalendars(world: World, calendars: Calendar[]) {
  const ids = new Set(calendars.map(({ id }) => id));
  world.calendars = world.calendars.filter(({ id }) => !ids.has(id));
  world.events = world.events.filter(({ calendarId }) => !calendarId || !ids.has(calendarId));
}

/** With the changes of its dates, and with its schedule. */
export function removeEvents(world: World, events: CalendarEvent[]): CalendarEvent[] {
  if (!events.length) return [];
  const ids = new Set(events.map(({ id }) => id));
  world.events = world.events.filter(({ id }) => !ids.has(id));
  const below = world.events.filter(row => ids.has(row.recurrenceEventId!) || ids.has(row.parentId!));
  return [...events, ...removeEvents(world, below)];
}
