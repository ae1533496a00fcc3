import { isSameDate, isSameEvent } from './is-same-date';
import { isDateOfSeries, refersTo } from '../event-overrides';
import dayjs from '~/core/helpers/dayjs';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

/** Names one date of an event. */
export interface EventDate {
  id: number;
  /** Of an imported event, which has no id. */
  remoteId?: string;
  /** Unix seconds. */
  startTime: number;
}

/** The date as it is now: itself, what was made of it, or the one that its series has on that day. */
export function findAgain<Event extends CalendarEventFields>(occurrences: Event[], date: EventDate) {
  const { startTime } = date;
  const isOnDay = (event: Event) => dayjs.unix(event.startTime).isSame(dayjs.unix(startTime), 'day');
  return (
    occurrences.find(event => isSameDate(event, date)) ??
    occurrences.find(event => refersTo(event, date) && event.originalStartTime === startTime) ??
    occurrences.find(event => isSameEvent(event, date) && (isOnlyDate(event) || isOnDay(event)))
  );
}

/** Of a series that has moved to other days, or of the one that has taken its place. */
export function findNearest<Event extends CalendarEventFields>(occurrences: Event[], date: EventDate) {
  const distance = (event: Event) => Math.abs(event.startTime - date.startTime);
  return occurrences.filter(event => isSameEvent(event, date)).sort((a, b) => distance(a) - distance(b))[0];
}

/** It has an id of its own, wherever it moves. */
function isOnlyDate(event: CalendarEventFields) {
  return !event.recurrenceRule || isDateOfSeries(event);
}
