import { isDateOfSeries, isRemoval, refersTo } from './event-overrides';
import { toLocalReading, toUtcMidnight, toUtcReading } from '~/core/helpers/all-day-times';
import { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
import { CalendarEventItem } from '~/core/models/calendar-event-item';

// The server keeps all-day events on the days of UTC, the client on the browser's. An event is converted when it
// comes and when it goes, and nowhere between.

/** `held` are earlier rows: the series of a changed date may have come with them. */
export function fromServerRows(rows: CalendarEventItem[], held: CalendarEventFields[] = []) {
  const all = [...rows, ...held];
  return rows.map(row => toListItem(row, findSeries(row, all)));
}

/** A copy. The date that a row changes or removes is one of its series, which may last all day where the row doesn't. */
export function toListItem(row: CalendarEvent, series?: CalendarEventFields): CalendarEvent;
export function toListItem(row: CalendarEventItem, series?: CalendarEventFields): CalendarEventItem;
export function toListItem(row: CalendarEvent | CalendarEventItem, series: CalendarEventFields = row) {
  const item = row instanceof CalendarEvent ? new CalendarEvent(row) : new CalendarEventItem(row);
  if (row.isAllDay || (isRemoval(row) && series.isAllDay)) {
    item.startTime = toLocalReading(row.startTime);
    item.endTime = toLocalReading(row.endTime);
  }
  if (row.originalStartTime && series.isAllDay) item.originalStartTime = toLocalReading(row.originalStartTime);
  return item;
}

/** The way back, as a copy. */
export function toServerEvent(event: CalendarEvent, isSeriesAllDay = event.isAllDay) {
  const { isAllDay, startTime, endTime, originalStartTime } = event;
  return new CalendarEvent({
    ...event,
    ...(isAllDay && { startTime: toUtcMidnight(startTime), endTime: toUtcReading(endTime) }),
    ...(isSeriesAllDay && originalStartTime && { originalStartTime: toUtcMidnight(originalStartTime) }),
  });
}

export function findSeries<Row extends CalendarEventFields>(row: CalendarEventFields, rows: Row[]) {
  return isDateOfSeries(row) ? rows.find(other => refersTo(row, other)) : undefined;
}
