import { PermissionSection as Section, type AccessFlag } from '../../../src/core/enums/access';
import { CalendarEventType } from '../../../src/core/enums/calendar';
import { can } from '../rights';
import type { Person } from '../people';
import { personById, viewersOf, type World } from '../world';
import { assignedIdsOf, isKeyEvent, type CalendarEvent } from './events';
import { seriesOf } from './series';

/** Its people see an event, those of a series also its changed dates; key events are for all who may view them. */
export function whoSees(world: World, event: CalendarEvent) {
  const ids = new Set(
    [event, seriesOf(world, event)].flatMap(row => [
      row.personId,
      ...(row.calendarId ? [] : assignedIdsOf(world, row)),
    ]),
  );
  const { programId } = event;
  return (person: Person) =>
    ids.has(person.id) || (isKeyEvent(event) && can(world, person, programId, Section.CalendarViewKeyEventsSection));
}

/** Those who see it and have its team open: the client takes every event that it hears of for the open team's. */
export function readerIdsOf(world: World, event: CalendarEvent) {
  const sees = whoSees(world, event);
  return viewersOf(world, event.programId).filter(id => sees(personById(world, id)!));
}

/** The rule of the client's own buttons. */
export const mayChange = (
  world: World,
  person: Person,
  { programId, type }: Pick<CalendarEvent, 'programId' | 'type'>,
  flag: AccessFlag,
) =>
  can(world, person, programId, Section.CalendarModule, flag) &&
  (type === CalendarEventType.Private || can(world, person, programId, Section.CalendarViewKeyEventsSection));
