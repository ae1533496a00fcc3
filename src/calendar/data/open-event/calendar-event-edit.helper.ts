import { toServerEvent } from '../all-day-shift';
import { isDateOfSeries } from '../event-overrides';
import { getFirstDateFrom } from '../series-dates';
import dayjs from '~/core/helpers/dayjs';
import type { Assign } from '~/core/models/assign';
import { CalendarEvent, type ExternalUser } from '~/core/models/calendar-event';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
import type { TimeZone } from '~/core/models/time-zone';

/** What the editor's event needs before it is sent, and after it was saved. */
export class CalendarEventEditHelper {
  /** The sub-events are on local days, as they are held. */
  static compileData(assign: Assign, subEvents: CalendarEvent[], event: CalendarEvent, externalUsers: ExternalUser[]) {
    const itineraryEvents = subEvents.map(event => toServerEvent(event));
    return new CalendarEvent({ ...event, assign, itineraryEvents, externalUsers });
  }

  /** Whether two moments (unix seconds) lie on different local days. */
  static isDateChanged(a: number | null | undefined, b: number | null | undefined) {
    return !!(a || b) && !dayjs.unix(a ?? 0).isSame(dayjs.unix(b ?? 0), 'day');
  }

  /** The date under which an event shows after it was saved: the first one at or after `start`. */
  static getEventViewedDate(timeZones: TimeZone[], event: CalendarEventFields, start?: number | null) {
    const from = start || event.startTime;
    if (!event.recurrenceRule || isDateOfSeries(event)) return from;
    return getFirstDateFrom(event, timeZones, from) ?? from;
  }

  /** The first date of a series. Its own start need not be one: the rule may name other days. */
  static isFirstDate(timeZones: TimeZone[], series: CalendarEventFields, start: number) {
    return !CalendarEventEditHelper.isDateChanged(CalendarEventEditHelper.getEventViewedDate(timeZones, series), start);
  }
}
