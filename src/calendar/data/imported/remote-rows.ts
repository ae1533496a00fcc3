import { toListItem } from '../all-day-shift';
import type { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

type Rows<Row> = readonly Row[];
type Remote = Pick<CalendarEventFields, 'remoteId' | 'recurrenceRemoteId'>;

// Imported events go by their ids in the outside calendar.

/** A date of a series comes with its series. */
export function readRemote(rows: CalendarEvent[] | null) {
  const series = rows && rows.length > 1 ? rows.find(row => !row.recurrenceRemoteId) : undefined;
  const event = (series && rows?.find(row => row.recurrenceRemoteId)) ?? rows?.at(0);
  return { event: event && toListItem(event, series), series: series && toListItem(series) };
}

/** Without these events and the dates of their series. */
export function removeRemote<Row extends Remote>(rows: Rows<Row>, remoteIds: (string | undefined)[]) {
  const ids = new Set(remoteIds.filter(Boolean));
  return rows.filter(({ remoteId, recurrenceRemoteId }) => !ids.has(remoteId) && !ids.has(recurrenceRemoteId));
}

/** A series that comes brings all of its dates that are to be held. */
export function replaceRemote<Row extends Remote>(rows: Rows<Row>, pushed: Row[]) {
  return [
    ...removeRemote(
      rows,
      pushed.map(({ remoteId }) => remoteId),
    ),
    ...pushed,
  ];
}

export function ofOtherCalendars<Row extends CalendarEventFields>(rows: Rows<Row>, calendarIds: number[]) {
  return rows.filter(({ calendarId }) => !calendarIds.includes(calendarId!));
}

export function recolour<Row extends CalendarEventFields>(rows: Rows<Row>, calendarId: number, color: string) {
  return rows.map(row => (row.calendarId === calendarId ? { ...row, color } : row));
}
