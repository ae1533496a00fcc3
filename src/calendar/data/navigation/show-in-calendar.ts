import { Navigate } from '@ngxs/router-plugin';
import type { ItineraryEvent } from '../open-event/itinerary-event';
import { CalendarKind } from '~/core/enums/calendar';
import { FeatureRoute } from '~/core/enums/routes';

/** Leads to a sub-event, which is an event of its own in the calendar. */
export function showInCalendar({ id, startTime }: ItineraryEvent) {
  const { Root, Calendar } = FeatureRoute;
  return new Navigate([Root, Calendar, id, 'selectedEvent', startTime, CalendarKind.Calendar]);
}
