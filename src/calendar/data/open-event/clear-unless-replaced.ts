import type { Store } from '@ngxs/store';
import { ClearCalendarEvent } from './calendar-event.actions';
import { CALENDAR_EVENT_STATE } from './calendar-event.token';

/**
 * Called with the request of a save or a deletion. What it answers clears the open event, unless another one, or another
 * date of its series, was opened meanwhile.
 */
export function clearUnlessReplaced(store: Store) {
  const read = () => {
    const { calendarEvent } = store.selectSnapshot(CALENDAR_EVENT_STATE);
    return `${calendarEvent?.id || calendarEvent?.remoteId}/${calendarEvent?.startTime}`;
  };
  const open = read();
  return () => (read() === open ? [new ClearCalendarEvent()] : []);
}
