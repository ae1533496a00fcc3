import { Navigate } from '@ngxs/router-plugin';
import type { ItineraryEvent } from '../open-event/itinerary-event';
import { CalendarKind } from '~/core/enums/calendar';
import { FeatureRoute } from '~/core/enums/routes';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

const { Root, Calendar } = FeatureRoute;

/** Leads to a sub-event, which is an event of its own in the calendar. */
export function showInCalendar({ id, startTime }: ItineraryEvent) {
  return new Navigate(detailsOf({ id }, startTime));
}

/** The calendar with the details of one date. */
export function detailsOf(event: Pick<CalendarEventFields, 'id' | 'remoteId' | 'calendarId'>, startTime: number) {
  const { id, remoteId, calendarId } = event;
  return id
    ? [Root, Calendar, id, 'selectedEvent', startTime, CalendarKind.Calendar]
    : [Root, Calendar, remoteId, 'selectedExternalEvent', startTime, CalendarKind.Calendar, calendarId];
}
