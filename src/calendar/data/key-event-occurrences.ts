import { getKeyEventsPeriod } from './calendar-periods';
import { extractRepeatableEvents, isEventInPeriod } from './event-occurrences';
import type { KeyEventsViewMode } from '~/core/enums/calendar';
import type { Dayjs } from '~/core/helpers/dayjs';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { TimeZone } from '~/core/models/time-zone';

export interface KeyEventsExpansion {
  calendarEvents: CalendarEventItem[];
  currentUserId: number | null;
  selectedDate: Dayjs;
  keyEventsViewMode: KeyEventsViewMode;
  timeZones: TimeZone[];
  /** The dates of repeating events are calculated from `startDate` to `endDate`. */
  startDate: Dayjs;
  endDate: Dayjs;
  /** Set if the user has chosen a period to print. The events outside the visible period are then returned too. */
  startTime?: number | null;
  endTime?: number | null;
}

export function extractRepeatableEventsByKeyEventsViewMode(expansion: KeyEventsExpansion) {
  const { calendarEvents, currentUserId, timeZones, startDate, endDate, startTime, endTime } = expansion;
  const occurrences = extractRepeatableEvents(calendarEvents, currentUserId, timeZones, startDate, endDate);
  if (startTime || endTime) return occurrences;
  const shown = getKeyEventsPeriod(expansion.selectedDate, expansion.keyEventsViewMode);
  return occurrences.filter(event => isEventInPeriod(event, shown.startDate, shown.endDate));
}
