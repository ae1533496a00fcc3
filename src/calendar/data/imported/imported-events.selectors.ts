import { createPropertySelectors, createSelector } from '@ngxs/store';
import {
  type CalendarGoogleEventsStateModel,
  type CalendarOutlookEventsStateModel,
  GOOGLE_EVENTS_STATE,
  OUTLOOK_EVENTS_STATE,
} from './imported-events.token';
import { CalendarSyncSelectors } from '../calendars/calendar-sync.selectors';
import type { Calendar } from '~/core/models/calendar';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

const google = createPropertySelectors<CalendarGoogleEventsStateModel>(GOOGLE_EVENTS_STATE);
const outlook = createPropertySelectors<CalendarOutlookEventsStateModel>(OUTLOOK_EVENTS_STATE);

export class CalendarGoogleEventsSelectors {
  static readonly googleEvents = google.googleEvents;
  /** Without those of hidden calendars. */
  static readonly googleEventsExt = createSelector(
    [google.googleEventsExt, CalendarSyncSelectors.syncGoogleCalendars],
    (occurrences, calendars) => ofVisible(calendars, occurrences),
  );
}

export class CalendarOutlookEventsSelectors {
  static readonly outlookEventsExt = createSelector(
    [outlook.outlookEventsExt, CalendarSyncSelectors.syncOutlookCalendars],
    (occurrences, calendars) => ofVisible(calendars, occurrences),
  );
}

function ofVisible(calendars: Calendar[], occurrences: CalendarEventOccurrence[]) {
  const ids = new Set(calendars.filter(({ isHidden }) => !isHidden).map(({ id }) => id));
  return occurrences.filter(({ calendarId }) => ids.has(calendarId!));
}
