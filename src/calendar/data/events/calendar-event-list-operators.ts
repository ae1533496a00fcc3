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

/** Each item takes the place of the first one that is the same, or comes last. What is the same has the same start. */
function merge<T extends Row>(items: T[], isSame: IsSame) {
  return (held: readonly T[]) => {
    const list: T[] = [];
    const placesByStart = new Map<number, number[]>();
    const put = (item: T, place = list.length) => {
      if (place === list.length) placesByStart.set(item.startTime, [...placesOf(item), place]);
      list[place] = item;
    };
    const placesOf = ({ startTime }: T) => placesByStart.get(startTime) ?? [];
    held.forEach(item => put(item));
    items.forEach(item =>
      put(
        item,
        placesOf(item).find(place => isSame(list[place], item)),
      ),
    );
    return list;
  };
}
