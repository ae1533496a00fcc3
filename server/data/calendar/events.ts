import { AttendingStatus, CalendarEventType, EventOverrideStatus, RepeatEnds } from '../../../src/core/enums/calendar';
import type { CalendarEvent as CalendarEventModel, ExternalUser } from '../../../src/core/models/calendar-event';
import type { CalendarEventFields } from '../../../src/core/models/calendar-event-fields';
import type { CalendarEventItem } from '../../../src/core/models/calendar-event-item';
import type { Wire } from '../../wire';
import { now } from '../time';
import type { TimeZone } from '../time-zones';
import { groupsOf, memberIdsOf, type World } from '../world';
import { calendarById, colorIn, ownCalendarIdOf } from './calendars';

/** An event, a series, or what was changed of one date of a series. Times are unix seconds. */
export interface CalendarEvent {
  id: number;
  programId: number;
  /** The calendar of an outside account that it comes from. Such an event belongs to no team. */
  calendarId: number | null;
  /** The owner. */
  personId: number;
  title: string;
  type: CalendarEventType;
  startTime: number;
  endTime: number;
  /** On the days of UTC. */
  isAllDay: boolean;
  color: string | null;
  notes: string | null;
  location: string | null;
  eventType: string | null;
  isEnabledChat: boolean;
  isEnabledVideoCalls: boolean;
  reminderTime: number | null;
  /** One that the list lacks has only a name. */
  timeZone: Partial<TimeZone> | null;
  isEnabledTimeZone: boolean;
  recurrenceRule: string;
  endType: RepeatEnds;
  untilTime: number | null;
  recurrenceEventId: number | null;
  originalStartTime: number | null;
  eventOverrideStatus: EventOverrideStatus;
  groupIds: number[];
  personIds: number[];
  externalUsers: ExternalUser[];
  hasPoll: boolean;
  /** By the person. */
  answers: Record<number, AttendingStatus>;
  /** The event in whose schedule it stands. */
  parentId: number | null;
  updateTime: number;
}

export type NewEvent = Partial<CalendarEvent> &
  Pick<CalendarEvent, 'programId' | 'personId' | 'title' | 'startTime' | 'endTime'>;

export function addEvent(world: World, details: NewEvent) {
  const event: CalendarEvent = {
    id: world.lastEventId + 1,
    calendarId: null,
    type: CalendarEventType.Private,
    isAllDay: false,
    color: null,
    notes: null,
    location: null,
    eventType: null,
    isEnabledChat: true,
    isEnabledVideoCalls: false,
    reminderTime: null,
    timeZone: null,
    isEnabledTimeZone: false,
    recurrenceRule: '',
    endType: RepeatEnds.Never,
    untilTime: null,
    recurrenceEventId: null,
    originalStartTime: null,
    eventOverrideStatus: EventOverrideStatus.None,
    groupIds: [],
    personIds: [],
    externalUsers: [],
    hasPoll: false,
    answers: {},
    parentId: null,
    updateTime: now(),
    ...details,
  };
  world.lastEventId = Math.max(world.lastEventId, event.id);
  world.events.push(event);
  return event;
}

export const eventById = (world: World, id: number | null) =>
  id ? world.events.find(event => event.id === id) : undefined;

export const isKeyEvent = ({ type }: CalendarEvent) => type === CalendarEventType.KeyEvent;

/** Everybody whom the event is for, but for its owner. */
export function assignedIdsOf(world: World, { programId, personId, groupIds, personIds }: CalendarEvent) {
  const groups = groupIds.length ? groupsOf(world, programId).filter(({ id }) => groupIds.includes(id)) : [];
  const ids = new Set([...personIds, ...groups.flatMap(group => group.personIds)]);
  ids.delete(personId);
  return [...ids];
}

/** Whom its chat is for: its people, as far as they can open the team. */
export function talkingIdsOf(world: World, event: CalendarEvent) {
  const memberIds = new Set(memberIdsOf(world, event.programId));
  return [event.personId, ...assignedIdsOf(world, event)].filter(id => memberIds.has(id));
}

/** Whose answers count. The owner is among them from their own answer on. */
export const askedIdsOf = (world: World, event: CalendarEvent) => [
  ...assignedIdsOf(world, event),
  ...(event.personId in event.answers ? [event.personId] : []),
];

export const answerOf = ({ answers }: CalendarEvent, personId: number) =>
  answers[personId] ?? AttendingStatus.InProgress;

export const attendingCountOf = (event: CalendarEvent, askedIds: number[]) =>
  askedIds.filter(id => answerOf(event, id) === AttendingStatus.Accepted).length;

export const attendanceIdOf = ({ id }: CalendarEvent, personId: number) => id * 10_000 + personId;

/** A reader gets it in their own calendar, with their own answer. */
function fieldsFor(world: World, event: CalendarEvent, readerId: number): Wire<CalendarEventFields> {
  const askedIds = askedIdsOf(world, event);
  const calendarId = event.calendarId ?? ownCalendarIdOf(readerId, event.programId);
  const isAsked = event.hasPoll && (event.personId === readerId || askedIds.includes(readerId));
  return {
    id: event.id,
    personId: event.personId,
    calendarId,
    type: event.type,
    startTime: event.startTime,
    endTime: event.endTime,
    isAllDay: event.isAllDay,
    color: colorIn(calendarById(world, calendarId), event),
    notes: event.notes,
    location: event.location,
    isEnabledChat: event.isEnabledChat,
    isEnabledVideoCalls: event.isEnabledVideoCalls,
    timeZoneId: event.timeZone?.id,
    recurrenceRule: (eventById(world, event.recurrenceEventId) ?? event).recurrenceRule,
    untilTime: event.untilTime,
    recurrenceEventId: event.recurrenceEventId,
    originalStartTime: event.originalStartTime,
    eventOverrideStatus: event.eventOverrideStatus,
    assignedCount: askedIds.length,
    attendingCount: attendingCountOf(event, askedIds),
    attendingStatus: isAsked ? answerOf(event, readerId) : AttendingStatus.NoPoll,
    calendarEventDataId: isAsked ? attendanceIdOf(event, readerId) : 0,
    updateTime: event.updateTime,
  };
}

export const toItem = (world: World, event: CalendarEvent, readerId: number): Wire<CalendarEventItem> => ({
  ...fieldsFor(world, event, readerId),
  name: event.title,
});

export const toEvent = (world: World, event: CalendarEvent, readerId: number): Wire<CalendarEventModel> => ({
  ...fieldsFor(world, event, readerId),
  ...detailsOf(event),
});

/** What only the event by itself tells. */
export const detailsOf = (event: CalendarEvent): Wire<CalendarEventModel> => ({
  title: event.title,
  assign: { id: event.id, groupIds: event.groupIds, personIds: event.personIds },
  externalUsers: event.externalUsers,
  eventType: event.eventType,
  endType: event.endType,
  reminderTime: event.reminderTime,
  needAvailabilityResponse: event.hasPoll,
  timeZone: event.timeZone,
  isEnabledTimeZone: event.isEnabledTimeZone,
});
