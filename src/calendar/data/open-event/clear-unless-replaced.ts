import type { Store } from '@ngxs/store';
import { ClearCalendarEvent } from './calendar-event.actions';
import { CALENDAR_EVENT_STATE } from './calendar-event.token';

/** Called with a deletion's request. What it answers clears the open event, unless another one was opened meanwhile. */
export function clearUnlessReplaced(store: Store) {
  const readId = () => {
    const { calendarEvent } = store.selectSnapshot(CALENDAR_EVENT_STATE);
    return calendarEvent?.id || calendarEvent?.remoteId;
  };
  const id = readId();
  return () => (readId() === id ? [new ClearCalendarEvent()] : []);
}
