import { CalendarType } from '../../../src/core/enums/calendar';
import {
  calendarById,
  calendarFor,
  calendarsOf,
  createCalendar,
  createOwnCalendar,
  ownCalendarIdOf,
  toCalendar,
} from '../../data/calendar/calendars';
import { removeCalendars } from '../../data/calendar/series';
import { now } from '../../data/time';
import { currentTeamOf, nextId } from '../../data/world';
import { filled, flag, idIn, read, whole } from '../../input';
import { found, refuse } from '../../refusal';
import type { Area } from '../../service';

export const calendars: Area = (api, { world }) => {
  api.get('/CalendarList', ({ person }) => calendarsOf(world, person).map(toCalendar));

  /** The person's own one in the open team, or one that stands for a sign-in until that is over. */
  api.post('/Calendar', ({ person, query }) => {
    const calendarType = idIn(query, 'type');
    if (!(calendarType in CalendarType)) refuse(400, 'There is no such kind of calendar.');
    const team = found(currentTeamOf(world, person), 'No team is open.');
    const isOwn = calendarType === CalendarType.System;
    const former = isOwn && calendarById(world, ownCalendarIdOf(person.id, team.id));
    if (former) return toCalendar(former);
    const details = { id: nextId(world.calendars), personId: person.id, calendarType, isTemporary: true };
    const calendar = isOwn ? createOwnCalendar(person.id, team.id) : createCalendar(details);
    world.calendars.push(calendar);
    return toCalendar(calendar);
  });

  api.post('/Calendar/UpdateCalendar', ({ person, body }) => {
    const { id, isHidden, color } = read(body, { id: whole, isHidden: flag, color: filled });
    const calendar = calendarFor(world, person, id);
    const colorTime = color === calendar.color ? calendar.colorTime : now();
    Object.assign(calendar, { isHidden, color, colorTime, updateTime: now() });
  });

  api.delete('/Calendar/:id', ({ person, params }) => {
    removeCalendars(world, [calendarFor(world, person, idIn(params))]);
  });
};
