import { secInDay } from '~/core/helpers/seconds';
import type { TimeZone } from '~/core/models/time-zone';
import { TimeZoneService } from '~/core/session/time-zone.service';

/** A zone's seconds east of UTC at a moment (unix seconds). */
export type OffsetAt = (moment: number) => number;

export const browserOffset: OffsetAt = moment => -new Date(moment * 1000).getTimezoneOffset() * 60;

/** By the zone's name where the browser knows it, else by the server's entry; without either, the browser's own. */
export function offsetsOf(name: string, entry: TimeZone | undefined): OffsetAt {
  const clock = clockOf(name);
  if (!clock) return moment => TimeZoneService.updateOffsetInLightTime(entry, moment);
  return moment => {
    const [month, day, year, hour, minute, second] = clock
      .format(moment * 1000)
      .match(/\d+/g)!
      .map(Number);
    return Date.UTC(year, month - 1, day, hour, minute, second) / 1000 - Math.floor(moment);
  };
}

/** The browser's own name of a zone, which may have several; nothing when it knows none. */
export function resolveZone(name: string) {
  return clockOf(name)?.resolvedOptions().timeZone;
}

/** When the zone's clocks show this time. One that they show twice is the first; one that they skip comes late. */
export function momentOf(wallClock: number, offsetAt: OffsetAt) {
  const before = offsetAt(wallClock - secInDay);
  const after = offsetAt(wallClock + secInDay);
  if (before === after || offsetAt(wallClock - before) === before) return wallClock - before;
  return wallClock - (offsetAt(wallClock - after) === after ? after : before);
}

/** Making a formatter takes a hundred times as long as using it. */
const clocks = new Map<string, Intl.DateTimeFormat | null>();

function clockOf(timeZone: string) {
  if (!clocks.has(timeZone)) clocks.set(timeZone, tryCreateClock(timeZone));
  return clocks.get(timeZone);
}

function tryCreateClock(timeZone: string) {
  const n = 'numeric';
  try {
    const fields = { year: n, month: n, day: n, hour: n, minute: n, second: n } as const;
    return new Intl.DateTimeFormat('en-US', { ...fields, timeZone, hourCycle: 'h23' });
  } catch {
    return null;
  }
}
