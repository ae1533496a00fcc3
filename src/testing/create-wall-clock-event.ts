import { type WallClockEvent, convertTimesToWallClock } from '~/calendar/views/events/wall-clock-event';
import { CalendarEventType } from '~/core/enums/calendar';
import dayjs from '~/core/helpers/dayjs';
import { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** Creates an event that starts and ends at times such as "2026-03-05 10:00", in the time zone of the browser. */
export function createWallClockEvent(
  name: string,
  start: string,
  end: string,
  fields: Partial<CalendarEventOccurrence> = {},
): WallClockEvent {
  const [startTime, endTime] = [start, end].map(time => dayjs(time).unix());
  return convertTimesToWallClock(
    new CalendarEventOccurrence({ name, type: CalendarEventType.Private, startTime, endTime, ...fields }),
  );
}
