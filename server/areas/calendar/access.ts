import { PermissionSection, type AccessFlag } from '../../../src/core/enums/access';
import { eventById, type CalendarEvent } from '../../data/calendar/events';
import { mayChange, whoSees } from '../../data/calendar/readers';
import type { Person } from '../../data/people';
import { can } from '../../data/rights';
import type { World } from '../../data/world';
import { allow, found } from '../../refusal';
import type { EventChanges } from './event-body';

/** Nothing when it is gone, or not for this person. */
export function findEvent(world: World, person: Person, id: number) {
  const event = eventById(world, id);
  return event && !event.calendarId && whoSees(world, event)(person) ? event : undefined;
}

export const eventFor = (world: World, person: Person, id: number) =>
  found(findEvent(world, person, id), 'This event no longer exists.');

/** Only its owner changes an event. */
export function ownEventFor(world: World, person: Person, id: number, flag: AccessFlag) {
  const event = eventFor(world, person, id);
  allow(event.personId === person.id, 'This is somebody else’s event.');
  allow(mayChange(world, person, event, flag));
  return event;
}

/** People can be taken along as they are by whoever may not choose any. */
export function allowToAssign(
  world: World,
  person: Person,
  programId: number,
  { groupIds = [], personIds = [] }: EventChanges,
  former?: CalendarEvent,
) {
  const isNew =
    groupIds.some(id => !former?.groupIds.includes(id)) || personIds.some(id => !former?.personIds.includes(id));
  allow(!isNew || can(world, person, programId, PermissionSection.CalendarAssignSection), 'You may not assign people.');
}
