import { type Clock, clockOf, dayClock } from '../../data/wall-clock';
import { offsetsOf, resolveZone } from '../../data/zone-offsets';
import { tryParseRRule } from '~/core/helpers/try-parse-rrule';
import type { CalendarEvent } from '~/core/models/calendar-event';
import { TimeZone } from '~/core/models/time-zone';
import { type EventTimeZone, toEventTimeZones } from '~/core/session/event-time-zones';

type ZonedEvent = Pick<CalendarEvent, 'isAllDay' | 'timeZoneId' | 'timeZone' | 'recurrenceRule'>;

/** The list's entry for a zone, which may go by another name there. One that the list lacks has no id. */
export function findZone(zones: EventTimeZone[], name: string): EventTimeZone {
  const resolved = resolveZone(name);
  const own = createZone(name);
  return (
    zones.find(({ timeZone }) => timeZone.name === name) ??
    zones.find(({ timeZone }) => !!resolved && resolveZone(timeZone.name) === resolved) ??
    zones.find(({ timeZone }) => !!resolved && hasSameClocks(timeZone, own)) ??
    toEventTimeZones([own])[0]
  );
}

export function findDeviceZone(zones: EventTimeZone[]) {
  return findZone(zones, Intl.DateTimeFormat().resolvedOptions().timeZone);
}

/** All-day events are kept on the days of UTC. */
export function findEventZone(zones: EventTimeZone[], { isAllDay, timeZoneId, timeZone, recurrenceRule }: ZonedEvent) {
  if (isAllDay) return findZone(zones, 'UTC');
  const entry = zones.find(zone => !!timeZoneId && zone.timeZone.id === timeZoneId);
  if (entry) return entry;
  const name = timeZone?.name ?? tryParseRRule(recurrenceRule)?.origOptions.tzid;
  return name ? findZone(zones, name) : findDeviceZone(zones);
}

/** The server's list may lack the zone of the device or of an event. */
export function withZones(zones: EventTimeZone[], ...others: EventTimeZone[]) {
  const names = new Set(zones.map(({ timeZone }) => timeZone.name));
  return [...zones, ...others.filter(({ timeZone: { name } }) => !names.has(name) && names.add(name))];
}

export function clockIn(zone: TimeZone, isAllDay: boolean): Clock {
  return isAllDay ? dayClock : clockOf(offsetsOf(zone.name, zone));
}

/** Its offset is that of winter, wherever that is. */
function createZone(name: string) {
  const offsetAt = offsetsOf(name, undefined);
  return new TimeZone({ name, offset: Math.min(offsetAt(dayOfYear(0)), offsetAt(dayOfYear(182))) });
}

/** On each day of the year: Cairo and Kyiv differ only for some weeks in spring, and a few days in autumn. */
function hasSameClocks(one: TimeZone, other: TimeZone) {
  const [offsetAt, otherAt] = [one, other].map(zone => offsetsOf(zone.name, zone));
  return Array.from({ length: 365 }, (_, day) => dayOfYear(day)).every(noon => offsetAt(noon) === otherAt(noon));
}

function dayOfYear(day: number) {
  return Date.UTC(new Date().getFullYear(), 0, 1 + day, 12) / 1000;
}
