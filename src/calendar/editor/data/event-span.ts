import { clockIn, findEventZone } from './event-zones';
import { toUtcReading } from '~/core/helpers/all-day-times';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';
import { secInDay } from '~/core/helpers/seconds';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
import type { EventTimeZone } from '~/core/session/event-time-zones';

/** An event's dates and times as its own clock reads them: in seconds, as if that were the clock of UTC. */
export interface Span {
  start: number;
  end: number;
}

export function spanOf(event: CalendarEventFields, zones: EventTimeZone[]): Span {
  const { toReading } = clockIn(findEventZone(zones, event).timeZone, event.isAllDay);
  return {
    start: toReading(event.startTime),
    end: event.isAllDay ? toUtcReading(event.endTime) : toReading(event.endTime),
  };
}

export function dayOf(reading: number) {
  return Math.floor(reading / secInDay) * secInDay;
}

/** Sunday is 0. */
export function weekdayOf(reading: number) {
  return new Date(reading * 1000).getUTCDay();
}

/** Which one of its weekday in the month a day is. */
export function ordinalOf(reading: number) {
  return Math.ceil(new Date(reading * 1000).getUTCDate() / 7);
}

export function isLastOfMonth(reading: number) {
  const monthOf = (moment: number) => new Date(moment * 1000).getUTCMonth();
  return monthOf(reading) !== monthOf(reading + 7 * secInDay);
}

/** Of a date field and a time field only these parts count. */
export function toReading(date: Dayjs, time?: Dayjs | null) {
  return Date.UTC(date.year(), date.month(), date.date(), time?.hour() ?? 0, time?.minute() ?? 0) / 1000;
}

/** For a date field. */
export function toDate(reading: number) {
  const date = new Date(reading * 1000);
  return dayjs(new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate()));
}

/** For a time field: on a day on which no clock skips an hour. */
export function toTime(reading: number) {
  const date = new Date(reading * 1000);
  return dayjs(new Date(2000, 0, 1, date.getUTCHours(), date.getUTCMinutes()));
}
