import type { CalendarEventAttendance } from '../../../src/calendar/data/events/calendar-event-attendance';
import { AttendingStatus } from '../../../src/core/enums/calendar';
import {
  answerOf,
  askedIdsOf,
  assignedIdsOf,
  attendanceIdOf,
  attendingCountOf,
  type CalendarEvent,
} from '../../data/calendar/events';
import { readerIdsOf } from '../../data/calendar/readers';
import { fullNameOf } from '../../data/people';
import { now } from '../../data/time';
import { personById, type World } from '../../data/world';
import { idIn, oneOf, read, whole } from '../../input';
import { allow, refuse } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { eventFor } from './access';

export const attendance: Area = (api, service) => {
  const { world, hub } = service;

  api.get('/CalendarEventAssign/:id', ({ person, params }) => {
    const { id, groupIds, personIds } = eventFor(world, person, idIn(params));
    return { id, groupIds, personIds };
  });

  api.get('/CalendarEventAssign/GetAttendingPeople/:id', ({ person, params }) => {
    const event = eventFor(world, person, idIn(params));
    return askedIdsOf(world, event).map(id => toAttendance(world, event, id));
  });

  api.put('/CalendarEventAssign/UpdateAttendance', ({ person, body }) => {
    const { calendarEventId, attendingStatus } = read(body, {
      calendarEventId: whole,
      attendingStatus: oneOf<AttendingStatus>(AttendingStatus),
    });
    const event = eventFor(world, person, calendarEventId);
    if (!event.hasPoll) refuse(400, 'Nobody is asked whether they come.');
    allow([event.personId, ...assignedIdsOf(world, event)].includes(person.id), 'You are not invited to this event.');
    event.answers[person.id] = attendingStatus;
    event.updateTime = now();
    const count = attendingCountOf(event, askedIdsOf(world, event));
    hub.send(readerIdsOf(world, event), 'UpdateAttendance', [event.id, count]);
  });
};

function toAttendance(world: World, event: CalendarEvent, personId: number): Wire<CalendarEventAttendance> {
  const person = personById(world, personId)!;
  const id = attendanceIdOf(event, personId);
  return {
    id,
    calendarEventDataId: id,
    calendarEventId: event.id,
    personId,
    name: fullNameOf(person),
    photo: person.photo,
    attendingStatus: event.hasPoll ? answerOf(event, personId) : AttendingStatus.NoPoll,
  };
}
