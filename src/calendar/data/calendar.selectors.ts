import { createPropertySelectors, createSelector } from '@ngxs/store';
import { touchesPeriod } from './calendar-periods';
import { CalendarSyncSelectors } from './calendars/calendar-sync.selectors';
import { CalendarEventsSelectors } from './events/calendar-events.selectors';
import { CalendarGoogleEventsSelectors, CalendarOutlookEventsSelectors } from './imported/imported-events.selectors';
import { CalendarViewSelectors } from './navigation/calendar-view.selectors';
import { CalendarState } from './navigation/calendar.state';
import { CALENDAR_EVENT_STATE, type CalendarEventStateModel } from './open-event/calendar-event.token';
import { ConversationsSelectors } from '~/chat/data/conversations/conversations.selectors';
import { EventOverrideStatus } from '~/core/enums/calendar';
import { FeatureKind } from '~/core/enums/features';
import { isFound } from '~/core/helpers/name-search';
import { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import { joinStatuses } from '~/core/store/load-status';

const openEvent = createPropertySelectors<CalendarEventStateModel>(CALENDAR_EVENT_STATE);

/** What the calendar's page shows. */
export class CalendarSelectors {
  static readonly searchTerm = CalendarState.searchTerm;
  /** Screens then offer to load both again: the person's own events, and the calendars in which all events are. */
  static readonly hasFailed = createSelector(
    [CalendarEventsSelectors.hasFailed, CalendarSyncSelectors.hasFailed],
    (lacksEvents, lacksCalendars) => lacksEvents || lacksCalendars,
  );

  /** The event beside the grids, on its selected date. */
  static readonly calendarEvent = createSelector(
    [openEvent.calendarEvent, CalendarEventsSelectors.selectedCalendarEvent],
    (event, selected) => event && onDate(event, selected),
  );

  /** Those of the own calendar and the key events, unless it is hidden. Others invite also whoever has none yet. */
  static readonly filteredEventsExt = createSelector(
    [CalendarEventsSelectors.eventsExt, CalendarSyncSelectors.syncSystemCalendar],
    (occurrences, calendar) => (calendar?.isHidden ? [] : occurrences),
  );

  /** The person has begun it on another device since the calendars were read. */
  static readonly lacksOwnCalendar = createSelector(
    [CalendarEventsSelectors.eventsExt, CalendarSyncSelectors.syncSystemCalendar],
    (occurrences, calendar) => !calendar && occurrences.some(({ isOwned }) => isOwned),
  );

  static readonly calendarEvents = createSelector(
    [
      CalendarSelectors.filteredEventsExt,
      CalendarOutlookEventsSelectors.outlookEventsExt,
      CalendarGoogleEventsSelectors.googleEventsExt,
      CalendarSelectors.searchTerm,
    ],
    (own, outlook, google, term) => {
      const all = [...own, ...outlook.filter(isDrawn), ...google];
      return term ? all.filter(({ name }) => isFound(term, name)) : all;
    },
  );

  private static readonly isWhole = createSelector(
    [
      CalendarSelectors.hasFailed,
      CalendarEventsSelectors.isLoading,
      CalendarGoogleEventsSelectors.status,
      CalendarOutlookEventsSelectors.status,
    ],
    (hasFailed, isLoading, ...imported) => !hasFailed && !isLoading && joinStatuses(...imported) === 'loaded',
  );

  /** A search goes no further than the period on the screen. */
  static readonly findsNothing = createSelector(
    [
      CalendarSelectors.isWhole,
      CalendarSelectors.calendarEvents,
      CalendarSelectors.searchTerm,
      CalendarViewSelectors.shownPeriod,
    ],
    (isWhole, events, term, period) => isWhole && !!term && !events.some(event => touchesPeriod(event, period)),
  );

  /** Events in whose meeting somebody is. */
  static readonly eventsWithActiveVideoIds = createSelector([ConversationsSelectors.allFiltered], conversations =>
    conversations
      .filter(({ featureType, videoCallRoomName }) => featureType === FeatureKind.Calendar && videoCallRoomName)
      .map(({ featureId }) => featureId!),
  );
}

function onDate(event: CalendarEvent, selected: CalendarEventOccurrence | null) {
  if (!event.recurrenceRule || !selected?.startTime) return new CalendarEvent(event);
  const { startTime, endTime, originalStartTime } = selected;
  return new CalendarEvent({ ...event, startTime, endTime, originalStartTime: originalStartTime || startTime });
}

/** The server sends the dates of a series beside the series itself. */
function isDrawn({ eventOverrideStatus, recurrenceRule, recurrenceRemoteId }: CalendarEventOccurrence) {
  if (eventOverrideStatus === EventOverrideStatus.Edit) return !!recurrenceRemoteId;
  return !eventOverrideStatus && !recurrenceRule;
}
