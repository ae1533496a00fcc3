import dayjs from '~/core/helpers/dayjs';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import type { Notification } from '~/core/models/notification';
import { isNoticeOf } from '~/notifications/notification-place';

/** Stands before the first key event of a month. */
export interface MonthRow {
  isHeader: true;
  /** Unix seconds, somewhere in the month. */
  startTime: number;
}

export type KeyEventRow = CalendarEventOccurrence & {
  isHeader?: false;
  /** What an unread notification says of this very date. */
  tooltipText?: string;
};

/** By their start, under their months. Screens show only one month or name the first one themselves. */
export function groupByMonth(
  occurrences: readonly CalendarEventOccurrence[],
  notices: ReadonlyMap<number, Notification>,
) {
  const events = [...occurrences].sort((a, b) => a.startTime - b.startTime);
  return events.flatMap((event, index): (MonthRow | KeyEventRow)[] => {
    const row = withNotice(event, notices.get(event.id));
    const isNewMonth = index > 0 && monthOf(event) !== monthOf(events[index - 1]);
    return isNewMonth ? [{ isHeader: true, startTime: event.startTime }, row] : [row];
  });
}

function withNotice(event: CalendarEventOccurrence, notice?: Notification): KeyEventRow {
  return isNoticeOf(notice, event.startTime) ? { ...event, tooltipText: notice!.detail } : event;
}

function monthOf({ startTime }: CalendarEventOccurrence) {
  return dayjs.unix(startTime).format('YYYY-MM');
}

/** All dates of a series have its id. */
export function trackRow(_: number, row: MonthRow | KeyEventRow) {
  return `${row.isHeader ? 'month' : row.id} ${row.startTime}`;
}
