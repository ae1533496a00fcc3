import { CalendarEventType, RepeatEnds } from '../../../src/core/enums/calendar';
import { canBeRead } from '../../data/calendar/dates';
import type { CalendarEvent } from '../../data/calendar/events';
import type { World } from '../../data/world';
import { filled, flag, list, oneOf, optional, read, record, text, whole } from '../../input';
import { refuse } from '../../refusal';

const required = { title: filled, type: oneOf<CalendarEventType>(CalendarEventType), startTime: whole, endTime: whole };

const texts = { color: optional(text), notes: optional(text), location: optional(text), eventType: optional(text) };

const more = {
  isAllDay: optional(flag),
  isEnabledChat: optional(flag),
  isEnabledVideoCalls: optional(flag),
  isEnabledTimeZone: optional(flag),
  reminderTime: optional(whole),
  recurrenceRule: optional(text),
  endType: optional(oneOf<RepeatEnds>(RepeatEnds)),
  untilTime: optional(whole),
};

/** What of an event a client may set; what it doesn't name stays as it is. */
export function readEvent(world: World, body: unknown): EventChanges {
  const sent = { ...read(body, required), ...read(body, texts), ...read(body, more) };
  if (sent.endTime < sent.startTime) refuse(400, 'An event can’t end before it begins.');
  const changes = {
    ...pick(sent, [...Object.keys(required), ...Object.keys(texts), ...Object.keys(more)]),
    ...readPeople(body),
    ...readTimeZone(world, body),
  } as EventChanges;
  if (!changes.recurrenceRule) return { ...changes, recurrenceRule: '', untilTime: null };
  const series = { isAllDay: false, timeZone: null, ...changes, recurrenceRule: changes.recurrenceRule };
  return canBeRead(series) ? changes : refuse(400, 'The repeat rule can’t be read.');
}

export type EventChanges = Partial<CalendarEvent> & Pick<CalendarEvent, 'title' | 'type' | 'startTime' | 'endTime'>;

const pick = (sent: object, names: string[]) =>
  Object.fromEntries(Object.entries(sent).filter(([name, value]) => names.includes(name) && value !== undefined));

function readPeople(body: unknown): Partial<CalendarEvent> {
  const { assign, externalUsers, needAvailabilityResponse } = read(body, {
    assign: optional(record),
    externalUsers: optional(list(record)),
    needAvailabilityResponse: optional(flag),
  });
  return {
    ...(assign && pick(read(assign, { groupIds: list(whole), personIds: list(whole) }), ['groupIds', 'personIds'])),
    ...(externalUsers && {
      externalUsers: externalUsers.map(user => ({ email: read(user, { email: filled }).email })),
    }),
    ...(typeof needAvailabilityResponse === 'boolean' && { hasPoll: needAvailabilityResponse }),
  };
}

/** A device's zone that the list lacks comes as a name alone. */
function readTimeZone(world: World, body: unknown): Partial<CalendarEvent> {
  const { timeZoneId, timeZone } = read(body, { timeZoneId: optional(whole), timeZone: optional(record) });
  const listed = world.timeZones.find(({ id }) => id === timeZoneId);
  if (listed) return { timeZone: listed };
  return timeZone ? { timeZone: { name: read(timeZone, { name: filled }).name } } : {};
}
