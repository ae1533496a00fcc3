import { CalendarType, EventOverrideStatus } from '../../../src/core/enums/calendar';
import type { CalendarEvent as CalendarEventModel } from '../../../src/core/models/calendar-event';
import type { CalendarEventItem } from '../../../src/core/models/calendar-event-item';
import type { Wire } from '../../wire';
import { now } from '../time';
import type { World } from '../world';
import { startsOf } from './dates';
import { toEvent, toItem, type CalendarEvent } from './events';
import { findInPeriod, type Period } from './search';
import { changedDatesOf } from './series';

// Events of outside accounts are kept like all others. Clients know them only by ids of the account's own kind, which
// hold signs that an address must encode.

/** A date of a series is named by the series and the start that this gives it. */
export const remoteIdOf = ({ id, recurrenceEventId, originalStartTime }: CalendarEvent) =>
  `${recurrenceEventId ?? id}/${originalStartTime ?? ''}=`;

/** Nothing for the "0" that stands for a new event. */
export function readRemoteId(remoteId: string) {
  const [, id, date] = /^(\d+)\/(\d*)=$/.exec(remoteId) ?? [];
  return id ? { id: Number(id), date: date ? Number(date) : null } : null;
}

const remoteFieldsOf = (event: CalendarEvent) => ({
  remoteId: remoteIdOf(event),
  recurrenceRemoteId: event.recurrenceEventId ? `${event.recurrenceEventId}/=` : null,
});

export function toRemoteItem(world: World, event: CalendarEvent): Wire<CalendarEventItem> {
  const { id, recurrenceEventId, ...fields } = toItem(world, event, event.personId);
  return { ...fields, ...remoteFieldsOf(event) };
}

export function toRemoteEvent(world: World, event: CalendarEvent): Wire<CalendarEventModel> {
  const { id, recurrenceEventId, ...fields } = toEvent(world, event, event.personId);
  return { ...fields, ...remoteFieldsOf(event) };
}

/** One date of a series, changed or not. */
export function dateIn(world: World, series: CalendarEvent, date: number): CalendarEvent {
  const changed = changedDatesOf(world, series).find(({ originalStartTime }) => originalStartTime === date);
  if (changed) return changed;
  const endTime = date + series.endTime - series.startTime;
  const place = { recurrenceEventId: series.id, originalStartTime: date, startTime: date, endTime };
  return { ...series, ...place, eventOverrideStatus: EventOverrideStatus.Edit };
}

const isShown = ({ eventOverrideStatus }: CalendarEvent) => eventOverrideStatus !== EventOverrideStatus.Remove;

/** Each date of a series by itself. */
function expand(world: World, event: CalendarEvent, { startTime, endTime }: Period) {
  if (!event.recurrenceRule) return [event];
  const starts = startsOf(event, startTime - (event.endTime - event.startTime), endTime);
  const moved = changedDatesOf(world, event).map(({ originalStartTime }) => originalStartTime!);
  return [...new Set([...starts, ...moved])].map(date => dateIn(world, event, date)).filter(isShown);
}

const isOwnRow = ({ recurrenceEventId }: CalendarEvent) => !recurrenceEventId;

/** Each date of a series by itself. */
export function findDates(world: World, rows: CalendarEvent[], period: Period) {
  const dates = findInPeriod(rows, period)
    .filter(isOwnRow)
    .flatMap(row => expand(world, row, period));
  return findInPeriod(dates, period);
}

/** Google leaves the dates of a series to the client, Microsoft names each. */
export const findImported = (world: World, type: CalendarType, rows: CalendarEvent[], period: Period) =>
  type === CalendarType.Google ? findInPeriod(rows, period) : findDates(world, rows, period);

const year = 366 * 86_400;

/** All that a client has to hold of an event: with its changed dates, or with each date of two years. */
export function rowsOf(world: World, type: CalendarType, event: CalendarEvent) {
  if (type === CalendarType.Google) return [event, ...changedDatesOf(world, event)];
  if (!event.recurrenceRule) return [event];
  return [event, ...expand(world, event, { startTime: now() - year, endTime: now() + year })];
}
