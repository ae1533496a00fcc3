import { isRemoval, refersTo } from './event-overrides';
import { browserOffset } from './zone-offsets';
import { EventOverrideStatus } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';
import { CalendarEventItem } from '~/core/models/calendar-event-item';

/** The server keeps all-day events on the days of UTC, the client on the browser's. */
export function fromServerRows(rows: CalendarEventItem[]) {
  return rows.map(row => toListItem(row, isRemoval(row) ? findParent(row, rows) : undefined));
}

/** A copy; a removal moves with its all-day parent. */
export function toListItem(row: CalendarEventItem, parent?: CalendarEventItem): CalendarEventItem {
  const item = row instanceof CalendarEvent ? new CalendarEvent(row) : new CalendarEventItem(row);
  if (!row.isAllDay && !(isRemoval(row) && parent?.isAllDay)) return item;
  const offset = browserOffset(row.startTime);
  item.startTime -= offset;
  item.endTime -= offset;
  if (item.originalStartTime) item.originalStartTime -= offset;
  return item;
}

function findParent(row: CalendarEventItem, rows: CalendarEventItem[]) {
  if (row.eventOverrideStatus !== EventOverrideStatus.RemoveAndHide) return rows.find(other => refersTo(row, other));
  return rows.find(
    other =>
      other.eventOverrideStatus === EventOverrideStatus.Edit &&
      other.recurrenceEventId === row.recurrenceEventId &&
      other.startTime === row.startTime &&
      other.endTime === row.endTime,
  );
}
