import { createPropertySelectors, createSelector } from '@ngxs/store';
import { CALENDAR_EVENTS_STATE, type CalendarEventsStateModel } from './calendar-events.token';
import { CalendarEventType } from '~/core/enums/calendar';

const slice = createPropertySelectors<CalendarEventsStateModel>(CALENDAR_EVENTS_STATE);

export class CalendarEventsSelectors {
  static readonly events = slice.events;
  static readonly eventsExt = slice.eventsExt;
  static readonly isLoading = slice.isLoading;
  /** True if the last attempt to load events failed. */
  static readonly hasFailed = slice.hasFailed;
  static readonly loadedDateRange = slice.loadedDateRange;
  static readonly selectedCalendarEvent = slice.selectedCalendarEvent;
  static readonly targetEvent = slice.targetEvent;

  static readonly keyEvents = createSelector([slice.events], events =>
    events.filter(({ type }) => type === CalendarEventType.KeyEvent),
  );
  static readonly keyEventsExt = createSelector([slice.eventsExt], occurrences =>
    occurrences.filter(({ type }) => type === CalendarEventType.KeyEvent),
  );
}
