import { CalendarType } from '../../../src/core/enums/calendar';
import type { Calendar as CalendarModel } from '../../../src/core/models/calendar';
import { found } from '../../refusal';
import type { Wire } from '../../wire';
import type { Person } from '../people';
import { now } from '../time';
import type { World } from '../world';
import type { CalendarEvent } from './events';

/** One of a person's calendars. */
export interface Calendar {
  id: number;
  personId: number;
  /** None: one of an outside account, which shows in every team. */
  programId: number | null;
  name: string;
  calendarType: CalendarType;
  color: string;
  /** When the person chose the colour, which all events had from then on. */
  colorTime: number;
  isHidden: boolean;
  email: string | null;
  /** The account's own id for it. */
  remoteId: string | null;
  lastImport: number | null;
  /** Stands for a sign-in that is under way. */
  isTemporary: boolean;
  updateTime: number;
}

export const createCalendar = (details: Partial<Calendar> & Pick<Calendar, 'id' | 'personId'>): Calendar => ({
  programId: null,
  name: 'Team calendar',
  calendarType: CalendarType.System,
  color: '#71A8E5',
  colorTime: 0,
  isHidden: false,
  email: null,
  remoteId: null,
  lastImport: null,
  isTemporary: false,
  updateTime: now(),
  ...details,
});

/** Everybody has a calendar of their own in each of their teams. */
export const ownCalendarIdOf = (personId: number, programId: number) => programId * 100_000 + personId;

export const createOwnCalendar = (personId: number, programId: number) =>
  createCalendar({ id: ownCalendarIdOf(personId, programId), personId, programId });

export const calendarById = (world: World, id: number | null) => world.calendars.find(calendar => calendar.id === id);

export function calendarFor(world: World, person: Person, id: number) {
  const calendar = calendarById(world, id);
  return found(calendar?.personId === person.id ? calendar : null, 'This calendar no longer exists.');
}

/** Those that show while the person has this team open. */
export const calendarsOf = (world: World, { id, currentProgramId }: Person) =>
  world.calendars.filter(
    ({ personId, programId, isTemporary }) =>
      personId === id && !isTemporary && (!programId || programId === currentProgramId),
  );

export function colorIn(calendar: Calendar | undefined, { color, updateTime }: CalendarEvent) {
  return calendar && calendar.colorTime >= updateTime ? calendar.color : color;
}

export function toCalendar({
  programId,
  colorTime,
  remoteId,
  isTemporary,
  ...calendar
}: Calendar): Wire<CalendarModel> {
  const { calendarType } = calendar;
  return {
    ...calendar,
    googleId: calendarType === CalendarType.Google ? remoteId : null,
    outlookId: calendarType === CalendarType.Microsoft ? remoteId : null,
  };
}
