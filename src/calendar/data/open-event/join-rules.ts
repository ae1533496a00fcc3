import { isDateOfSeries } from '../event-overrides';
import { secInDay } from '~/core/helpers/seconds';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

/** All in seconds. */
export const timeToStartCallMin = 900;
export const maxEventDurationToShowJoin = secInDay;

type Times = Pick<CalendarEventFields, 'startTime' | 'endTime'>;

/** What a screen knows when it decides about its join button. */
export interface JoinContext {
  canDoVideoCalls: boolean;
  /** Events in whose meeting somebody is. */
  activeIds: number[];
  /** Unix seconds. */
  now: number;
}

/** From a quarter of an hour before its start until its end. */
export function isNow({ startTime, endTime }: Times, now: number) {
  return startTime - now < timeToStartCallMin && endTime > now;
}

/** A meeting of a series tells nothing of the date that is shown. */
export function canJoin(event: CalendarEventFields, { canDoVideoCalls, activeIds, now }: JoinContext) {
  const isRunning = activeIds.includes(event.id) && (!event.recurrenceRule || isDateOfSeries(event));
  return canDoVideoCalls && !!event.isEnabledVideoCalls && (isNow(event, now) || isRunning);
}

export function isShortEnough({ startTime, endTime }: Times) {
  return endTime - startTime <= maxEventDurationToShowJoin;
}
