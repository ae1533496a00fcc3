import type { Store } from '@ngxs/store';
import { CALENDAR_EVENTS_STATE } from '~/calendar/data/events/calendar-events.token';
import { KEY_EVENTS_STATE } from '~/calendar/data/key-events/key-events.token';
import { CALENDAR_BASE_LAYOUT_STATE } from '~/calendar/data/navigation/calendar-base-layout.token';
import { CalendarEventType, CalendarKind } from '~/core/enums/calendar';

export function showsKeyEvents(store: Store) {
  return store.selectSnapshot(CALENDAR_BASE_LAYOUT_STATE)?.calendarBaseViewMode === CalendarKind.KeyEvents;
}

/** Key events are searched where there are some, or may still come. */
export function isCalendarSearched(store: Store) {
  const events = store.selectSnapshot(CALENDAR_EVENTS_STATE);
  const isSearched = !!store.selectSnapshot(KEY_EVENTS_STATE)?.query;
  const hasKeyEvents = events?.eventsExt.some(({ type }) => type === CalendarEventType.KeyEvent);
  return !showsKeyEvents(store) || isSearched || !!events?.isLoading || !!hasKeyEvents;
}
