import { CalendarEventMapper } from './calendar-event.mapper';
import { putRows } from './held-rows';
import { isSameDate } from './is-same-date';
import { fromServerRows, toListItem } from '../all-day-shift';
import type { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';

type Row = Pick<CalendarEventItem, 'id' | 'remoteId' | 'startTime'>;
type IsSame = (held: Row, item: Row) => boolean;

/** How the events' slices merge rows into their lists. All-day rows are on local days by then. */
export class CalendarEventListOperators {
  static readonly toListItem = toListItem;
  static readonly fromServerRows = fromServerRows;

  static mergeByStartAndIdentity<T extends Row>(items: T[]) {
    return merge(items, isSameDate);
  }

  static upsertById(events: CalendarEvent[]) {
    const items = events.map(CalendarEventMapper.calendarEventToListModel);
    return (held: readonly CalendarEventItem[]) => putRows(held, items);
  }

  static mergeByRemoteIdAndStart<T extends Row>(items: T[]) {
    return merge(items, (held, { remoteId, startTime }) => held.remoteId === remoteId && held.startTime === startTime);
  }
}

/** Each item takes the place of the first one that is the same, or comes last. */
function merge<T extends Row>(items: T[], isSame: IsSame) {
  return (held: readonly T[]) => {
    const list = [...held];
    for (const item of items) {
      const place = list.findIndex(other => isSame(other, item));
      list.splice(place < 0 ? list.length : place, 1, item);
    }
    return list;
  };
}
