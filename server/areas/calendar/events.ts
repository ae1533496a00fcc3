import { AccessFlag } from '../../../src/core/enums/access';
import { CalendarEventType } from '../../../src/core/enums/calendar';
import { addEvent, toEvent, toItem } from '../../data/calendar/events';
import { mayChange, readerIdsOf, whoSees } from '../../data/calendar/readers';
import { findInPeriod } from '../../data/calendar/search';
import { changedDatesOf, removeEvents } from '../../data/calendar/series';
import { now } from '../../data/time';
import { currentTeamOf } from '../../data/world';
import { idIn, list, oneOf, optional, read, whole } from '../../input';
import { allow, found } from '../../refusal';
import type { Area } from '../../service';
import { allowToAssign, findEvent, ownEventFor } from './access';
import { knownOf, tell, tellChanged, tellDeleted, tellLostDates } from './changes';
import { readEvent } from './event-body';
import { addSchedule } from './schedule';

export const events: Area = (api, service) => {
  const { world } = service;

  api.post('/CalendarEvent/Search', ({ person, body }) => {
    const period = read(body, { startTime: whole, endTime: whole });
    const { eventTypes } = read(body, { eventTypes: optional(list(oneOf<CalendarEventType>(CalendarEventType))) });
    const rows = world.events
      .filter(({ programId, calendarId }) => !calendarId && programId === person.currentProgramId)
      .filter(({ type }) => !eventTypes?.length || eventTypes.includes(type));
    return findInPeriod(rows, period)
      .filter(event => whoSees(world, event)(person))
      .map(event => toItem(world, event, person.id));
  });

  api.post('/CalendarEvent/GetEventsByIds', ({ person, body }) => {
    const { ids } = read(body, { ids: list(whole) });
    return ids.flatMap(id => findEvent(world, person, id) ?? []).map(event => toItem(world, event, person.id));
  });

  api.get('/CalendarEvent/:id', ({ person, params }) => {
    const event = findEvent(world, person, idIn(params));
    return event && toEvent(world, event, person.id);
  });

  api.post('/CalendarEvent/Create', ({ person, body }) => {
    const team = found(currentTeamOf(world, person), 'No team is open.');
    const changes = readEvent(world, body);
    allow(mayChange(world, person, { ...changes, programId: team.id }, AccessFlag.Create));
    allowToAssign(world, person, team.id, changes);
    const event = addEvent(world, { ...changes, programId: team.id, personId: person.id });
    tell(service, 'created', event);
    return { ...toEvent(world, event, person.id), itineraryEvents: addSchedule(service, event, body) };
  });

  api.put('/CalendarEvent/Update', ({ person, body }) => {
    const event = ownEventFor(world, person, read(body, { id: whole }).id, AccessFlag.Edit);
    const changes = readEvent(world, body);
    allow(mayChange(world, person, { ...event, ...changes }, AccessFlag.Edit));
    allowToAssign(world, person, event.programId, changes, event);
    const former = knownOf(world, event);
    const changedDates = changedDatesOf(world, event);
    removeEvents(world, changedDates);
    Object.assign(event, changes, { updateTime: now() });
    tellChanged(service, event, former);
    tellLostDates(service, event, changedDates);
    return { ...toEvent(world, event, person.id), itineraryEvents: addSchedule(service, event, body) };
  });

  api.delete('/CalendarEvent/:id', ({ person, params }) => {
    const event = ownEventFor(world, person, idIn(params), AccessFlag.Delete);
    const subEvents = world.events.filter(({ parentId }) => parentId === event.id);
    const gone = [event, ...subEvents].map(event => ({ event, readerIds: readerIdsOf(world, event) }));
    const changedDates = changedDatesOf(world, event);
    removeEvents(world, [event]);
    for (const { event, readerIds } of gone) tellDeleted(service, event, readerIds);
    tellLostDates(service, event, changedDates);
  });
};
