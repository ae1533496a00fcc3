import { AttendingStatus, CalendarEventType } from '../../../src/core/enums/calendar';
import type { Person } from '../people';
import { now } from '../time';
import type { TimeZone } from '../time-zones';
import type { World } from '../world';
import { homeZoneIn, momentIn, readingIn } from './clocks';
import { ruleFrom, startsOf } from './dates';
import { addEvent, type CalendarEvent, type NewEvent } from './events';

const day = 86_400;

/** How the first events are written down. Days count from today, weekdays (0 is Sunday) from this week's. */
export interface Draft extends Partial<CalendarEvent> {
  title: string;
  personId: number;
  /** The first day, or the week and the weekday. */
  on: number | [week: number, weekday: number];
  /** "18:00", of the home zone or the event's own. Without one the event is all-day. */
  at?: string;
  /** How long: minutes, or days when it is all-day. */
  lasts?: number;
  /** What follows "RRULE:". */
  repeats?: string;
}

export function today(world: World) {
  return Math.floor(readingIn(homeZoneIn(world.timeZones).name, now()) / day);
}

/** 0 is Sunday. */
export const weekdayOf = (date: number) => (date + 4) % 7;

export function addDraft(world: World, programId: number, { on, at, lasts, repeats, ...details }: Draft) {
  const firstDay = today(world);
  const weekday = weekdayOf(firstDay);
  const date = firstDay + (typeof on === 'number' ? on : on[0] * 7 + on[1] - weekday);
  const timeZone = at ? (details.timeZone ?? homeZoneIn(world.timeZones)) : zoneNamed(world, 'UTC');
  const times = at
    ? timed(date, at, lasts ?? 90, timeZone.name!)
    : { isAllDay: true, startTime: date * day, endTime: (date + (lasts ?? 1)) * day - 60 };
  const event = { programId, ...details, ...times, timeZone };
  return addEvent(world, repeats ? repeating({ isAllDay: false, ...event }, repeats) : event);
}

/** It begins on the first day that the rule gives. */
function repeating(event: NewEvent & { isAllDay: boolean; timeZone: Partial<TimeZone> }, repeats: string): NewEvent {
  const { startTime, endTime, timeZone } = event;
  const ruleAt = (start: number) => ruleFrom(start, timeZone.name!, repeats);
  const [first] = startsOf({ ...event, recurrenceRule: ruleAt(startTime) }, startTime, startTime + 100 * day);
  return { ...event, startTime: first, endTime: first + endTime - startTime, recurrenceRule: ruleAt(first) };
}

function timed(date: number, at: string, minutes: number, zone: string) {
  const [hours, rest] = at.split(':').map(Number);
  const startTime = momentIn(zone, date * day + hours * 3600 + rest * 60);
  return { startTime, endTime: startTime + minutes * 60 };
}

export const zoneNamed = (world: World, name: string) => world.timeZones.find(zone => zone.name === name)!;

/** Half of them have answered; every fifth stays at home. */
export const halfAnswered = (personIds: Person['id'][]) => ({
  hasPoll: true,
  answers: Object.fromEntries(
    personIds
      .filter((_, index) => index % 2)
      .map((id, index) => [id, index % 5 ? AttendingStatus.Accepted : AttendingStatus.Declined]),
  ),
});

export const keyEvent = { type: CalendarEventType.KeyEvent, color: '#ff9800' };
