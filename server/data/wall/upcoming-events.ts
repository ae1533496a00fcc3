import { CalendarType } from '../../../src/core/enums/calendar';
import type { CalendarEventItem } from '../../../src/core/models/calendar-event-item';
import type { Wire } from '../../wire';
import { calendarById, calendarsOf, ownCalendarIdOf } from '../calendar/calendars';
import { toItem, type CalendarEvent } from '../calendar/events';
import { findDates, toRemoteItem } from '../calendar/imported-events';
import { whoSees } from '../calendar/readers';
import { findInPeriod } from '../calendar/search';
import type { Person } from '../people';
import { now } from '../time';
import type { World } from '../world';

const count = 4;
const day = 86_400;

/** The person's next events in their calendars of this kind that are not hidden, each date of a series by itself. */
export function upcomingEventsOf(world: World, person: Person, type: CalendarType): Wire<CalendarEventItem>[] {
  if (type !== CalendarType.System) {
    const calendars = calendarsOf(world, person).filter(other => other.calendarType === type && !other.isHidden);
    const ids = new Set(calendars.map(({ id }) => id));
    return nextOf(world, row => !!row.calendarId && ids.has(row.calendarId)).map(event => toRemoteItem(world, event));
  }
  const programId = person.currentProgramId;
  if (!programId || calendarById(world, ownCalendarIdOf(person.id, programId))?.isHidden) return [];
  const isHere = (row: CalendarEvent) => !row.calendarId && row.programId === programId && whoSees(world, row)(person);
  return nextOf(world, isHere).map(event => toItem(world, event, person.id));
}

function nextOf(world: World, isMeant: (row: CalendarEvent) => boolean) {
  const startTime = now();
  const nextWithin = (days: number) => {
    const period = { startTime, endTime: startTime + days * day };
    return findDates(world, findInPeriod(world.events, period).filter(isMeant), period)
      .filter(event => event.startTime > startTime)
      .sort((one, other) => one.startTime - other.startTime)
      .slice(0, count);
  };
  const soon = nextWithin(14);
  return soon.length === count ? soon : nextWithin(366);
}
