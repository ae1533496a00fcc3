import { CalendarRouteSegment } from './navigation/calendar-route.enums';
import { FeatureKind } from '~/core/enums/features';
import { featureAccess, timeZonesPath } from '~/core/session/first-requests';

export const calendarsPath = 'CalendarList';

/** What the calendar, or an event's editor below it, asks for first. The events have to be searched for. */
export function calendarRequests(section?: string) {
  const both = [timeZonesPath, calendarsPath];
  return section === CalendarRouteSegment.EditEvent ? both : [featureAccess(FeatureKind.Calendar), ...both];
}
