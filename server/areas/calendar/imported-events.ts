import type { FastifyInstance, FastifyRequest } from 'fastify';
import { CalendarType, EventOverrideStatus } from '../../../src/core/enums/calendar';
import { calendarById } from '../../data/calendar/calendars';
import { addEvent, eventById, type CalendarEvent } from '../../data/calendar/events';
import {
  dateIn,
  findImported,
  readRemoteId,
  rowsOf,
  toRemoteEvent,
  toRemoteItem,
} from '../../data/calendar/imported-events';
import {
  changeDate,
  changedDatesOf,
  cutSeries,
  isFirstDate,
  removeDate,
  removeEvents,
  splitSeries,
} from '../../data/calendar/series';
import type { Person } from '../../data/people';
import { now } from '../../data/time';
import { optional, read, text, whole } from '../../input';
import { found } from '../../refusal';
import type { Area, Service } from '../../service';
import { readEvent } from './event-body';

/** Events of outside accounts. Clients take every change of them from the hub, also their own. */
export const importedEvents: Area = (api, service) => {
  addAccountEvents(api, service, '/GoogleCalendarEvent', CalendarType.Google);
  addAccountEvents(api, service, '/OutlookCalendarEvent', CalendarType.Microsoft);
};

type Place = FastifyRequest<{ Params: { calendarId: string; remoteId: string } }>;

function addAccountEvents(api: FastifyInstance, service: Service, area: string, type: CalendarType) {
  const { world } = service;
  const tell = tellerOf(service, type);

  const isOwn = (person: Person, calendarId: number | null) => {
    const calendar = calendarById(world, calendarId);
    return calendar?.personId === person.id && calendar.calendarType === type;
  };

  /** The event or series, and which of its dates is meant. */
  function find(person: Person, remoteId: string) {
    const named = readRemoteId(remoteId);
    const event = named && eventById(world, named.id);
    return event && isOwn(person, event.calendarId) ? { event, date: named.date } : undefined;
  }

  const eventFor = (person: Person, remoteId: string) =>
    found(find(person, remoteId), 'This event no longer exists in the account.');

  function dateFor(person: Person, body: unknown) {
    const { remoteId, originalStartTime } = read(body, { remoteId: text, originalStartTime: optional(whole) });
    const { event, date } = eventFor(person, remoteId);
    return { series: event, date: found(originalStartTime ?? date, 'This date is not known.') };
  }

  /** An event, or a date and its series. One that is gone comes from Google as a row without an id. */
  const open = ({ person, params }: Place) => {
    const place = find(person, params.remoteId);
    if (!place) return type === CalendarType.Google && readRemoteId(params.remoteId) ? [{}] : [];
    const { event, date } = place;
    return [...(date ? [dateIn(world, event, date)] : []), event].map(row => toRemoteEvent(world, row));
  };
  api.get(`${area}/:calendarId/:remoteId/:seriesId?`, open);
  api.get(`${area}/Details/:calendarId/:remoteId/:seriesId?`, open);

  api.post(`${area}/Search`, ({ person, body }) => {
    const period = read(body, { startTime: whole, endTime: whole });
    const rows = world.events.filter(({ calendarId }) => calendarId && isOwn(person, calendarId));
    return findImported(world, type, rows, period).map(row => toRemoteItem(world, row));
  });

  api.post(`${area}/Create`, ({ person, body }) => {
    const { calendarId } = read(body, { calendarId: whole });
    found(isOwn(person, calendarId) || null, 'This calendar no longer exists.');
    const event = addEvent(world, { ...readEvent(world, body), calendarId, personId: person.id, programId: 0 });
    tell('created', event);
    return toRemoteEvent(world, event);
  });

  function changeWhole(event: CalendarEvent, body: unknown) {
    removeEvents(world, changedDatesOf(world, event));
    Object.assign(event, readEvent(world, body), { updateTime: now() });
    tell('changed', event);
    return toRemoteEvent(world, event);
  }

  function changeOneDate(series: CalendarEvent, date: number, body: unknown) {
    const { recurrenceRule, untilTime, ...changes } = readEvent(world, body);
    const row = changeDate(world, series, date, changes);
    tell('dateChanged', series, row);
    return toRemoteEvent(world, row);
  }

  /** Outlook's dates have ids of their own, by which they are changed like any event. */
  api.post(`${area}/Update`, ({ person, body }) => {
    const { event, date } = eventFor(person, read(body, { remoteId: text }).remoteId);
    return date ? changeOneDate(event, date, body) : changeWhole(event, body);
  });

  /** Also removes a date, when the body says so. */
  api.post(`${area}/UpdateOccurrence`, ({ person, body }) => {
    const { series, date } = dateFor(person, body);
    const { eventOverrideStatus: status } = read(body, { eventOverrideStatus: optional(whole) });
    if (status !== EventOverrideStatus.Remove) return changeOneDate(series, date, body);
    const row = removeDate(world, series, date);
    tell('dateChanged', series, row);
    return toRemoteEvent(world, row);
  });

  api.post(`${area}/UpdateThisAndFollowing`, ({ person, body }) => {
    const { series, date } = dateFor(person, body);
    if (isFirstDate(series, date)) return changeWhole(series, body);
    const next = splitSeries(world, series, date, readEvent(world, body));
    tell('changed', series);
    tell('created', next);
    return toRemoteEvent(world, next);
  });

  api.post(`${area}/DeleteThisAndFollowing`, ({ person, body }) => {
    const { series, date } = dateFor(person, body);
    const isWhole = isFirstDate(series, date);
    if (isWhole) removeEvents(world, [series]);
    else cutSeries(world, series, date);
    tell(isWhole ? 'deleted' : 'changed', series);
    return toRemoteEvent(world, series);
  });

  api.delete(`${area}/Delete/:calendarId/:remoteId`, ({ person, params }: Place) => {
    const { event, date } = eventFor(person, params.remoteId);
    if (date) return void tell('dateChanged', event, removeDate(world, event, date));
    removeEvents(world, [event]);
    tell('deleted', event);
  });
}

type Change = 'created' | 'changed' | 'dateChanged' | 'deleted';

function tellerOf({ world, hub }: Service, type: CalendarType) {
  const toGoogle = (change: Change, event: CalendarEvent, date?: CalendarEvent) => {
    const names = {
      created: 'GoogleCreateEvent',
      changed: 'GoogleUpdateEvent',
      dateChanged: 'GoogleUpdateOrDeleteOccurrenceEvent',
      deleted: 'GoogleDeleteEvent',
    } as const;
    const rows = date ? [date] : rowsOf(world, type, event);
    hub.send(
      [event.personId],
      names[change],
      rows.map(row => toRemoteEvent(world, row)),
    );
  };

  /** Of a series each date comes, whatever has changed. */
  const toOutlook = (change: Change, event: CalendarEvent) => {
    if (change === 'deleted') return hub.send([event.personId], 'OutlookDeleteEvent', [toRemoteEvent(world, event)]);
    const rows = rowsOf(world, type, event).map(row => toRemoteItem(world, row));
    hub.send([event.personId], change === 'created' ? 'OutlookCreateEvent' : 'OutlookUpdateEvent', rows);
  };

  return type === CalendarType.Google ? toGoogle : toOutlook;
}
