import { toLocalReading } from '~/core/helpers/all-day-times';
import { CalendarEventItem } from '~/core/models/calendar-event-item';

// What happens to the rows of a calendar when an event changes. Rows hold a series once, and a row more for each of
// its dates that was changed or removed. All-day rows are on local days.

type Rows = readonly CalendarEventItem[];

/** A row takes the place of the one with its id, or comes last. */
export function putRows(rows: Rows, items: CalendarEventItem[]) {
  const put = new Map(items.map(item => [item.id, item]));
  const replaced = rows.map(row => put.get(row.id) ?? row);
  const held = new Set(rows.map(({ id }) => id));
  return [...replaced, ...items.filter(({ id }) => !held.has(id))];
}

/** With all that was changed of its dates. */
export function removeEvent(rows: Rows, eventId: number) {
  return rows.filter(({ id, recurrenceEventId }) => id !== eventId && recurrenceEventId !== eventId);
}

/** A series that changes as a whole takes its single changes back. */
export function replaceSeries(rows: Rows, series: CalendarEventItem, others: CalendarEventItem[] = []) {
  return putRows(
    rows.filter(({ recurrenceEventId }) => recurrenceEventId !== series.id),
    [series, ...others],
  );
}

/** The series ends before the cut, which its row doesn't keep: it names no date. What was changed from there on goes. */
export function cutSeries(rows: Rows, series: CalendarEventItem, cut: number) {
  const isAfter = ({ recurrenceEventId, originalStartTime, startTime }: CalendarEventItem) =>
    recurrenceEventId === series.id && (originalStartTime || startTime) >= cut;
  return putRows(
    rows.filter(row => !isAfter(row)),
    [new CalendarEventItem({ ...series, originalStartTime: undefined })],
  );
}

/** A removed date may have been changed before. */
export function removeDate(rows: Rows, removal: CalendarEventItem) {
  const isSame = ({ recurrenceEventId, originalStartTime }: CalendarEventItem) =>
    recurrenceEventId === removal.recurrenceEventId && originalStartTime === removal.originalStartTime;
  return [...rows.filter(row => row.id !== removal.id && !isSame(row)), removal];
}

/** Of the two halves of a series that was cut, the old one keeps the id and the past. */
export function splitSeries(rows: Rows, old: CalendarEventItem, next: CalendarEventItem) {
  return putRows(cutSeries(rows, old, cutOf(old)), [next]);
}

/** From where on a shortened series has no dates: the server names the first one that is gone, or the series' end. */
export function cutOf({ isAllDay, originalStartTime, untilTime }: CalendarEventItem) {
  if (originalStartTime) return originalStartTime;
  if (!untilTime) return Infinity;
  return isAllDay ? toLocalReading(untilTime) : untilTime;
}
