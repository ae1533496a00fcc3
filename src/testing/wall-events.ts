import { type WallEvent, toWallEvent } from '~/calendar/views/events/wall-event';
import { CalendarEventType } from '~/core/enums/calendar';
import dayjs from '~/core/helpers/dayjs';
import { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** For tests: "2026-03-05 10:00" to "2026-03-05 11:00", on the browser's clock. */
export function madeEvent(
  name: string,
  start: string,
  end: string,
  fields: Partial<CalendarEventOccurrence> = {},
): WallEvent {
  const [startTime, endTime] = [start, end].map(time => dayjs(time).unix());
  return toWallEvent(
    new CalendarEventOccurrence({ name, type: CalendarEventType.Private, startTime, endTime, ...fields }),
  );
}
