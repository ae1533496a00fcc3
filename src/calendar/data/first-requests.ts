import { CalendarRouteSegment } from './navigation/calendar-route.enums';
import { FeatureKind } from '~/core/enums/features';
import { getAccessCheckPath, timeZonesPath } from '~/core/session/first-requests';

export const calendarsPath = 'CalendarList';

/** Returns the paths of requests that are sent early, while the code of the calendar is still loading. */
export function getCalendarPreloadPaths(section?: string) {
  const commonPaths = [timeZonesPath, calendarsPath];
  return section === CalendarRouteSegment.EditEvent
    ? commonPaths
    : [getAccessCheckPath(FeatureKind.Calendar), ...commonPaths];
}
