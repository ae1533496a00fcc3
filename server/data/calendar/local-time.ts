import type { TimeZone } from '../time-zones';

/** Formatters are cached, because creating one takes a hundred times as long as using it. */
const formats = new Map<string, Intl.DateTimeFormat>();

function getTimeZoneFormatter(timeZone: string) {
  const n = 'numeric';
  const fields = { year: n, month: n, day: n, hour: n, minute: n, second: n } as const;
  const format = formats.get(timeZone) ?? new Intl.DateTimeFormat('en-US', { ...fields, timeZone, hourCycle: 'h23' });
  formats.set(timeZone, format);
  return format;
}

/** Returns the seconds by which the zone is ahead of UTC. */
export function getUtcOffset(timeZone: string, moment: number) {
  if (timeZone === 'UTC') return 0;
  const numbers = getTimeZoneFormatter(timeZone)
    .format(moment * 1000)
    .match(/\d+/g)!
    .map(Number);
  const [month, day, year, hour, minute, second] = numbers;
  // Read the local time as if it were UTC. The difference to the real time is the offset.
  return Date.UTC(year, month - 1, day, hour, minute, second) / 1000 - moment;
}

/** Adds the offset of the time zone to a time in Unix seconds. */
export const toLocalTime = (timeZone: string, moment: number) => moment + getUtcOffset(timeZone, moment);

/**
 * Converts a local time of the zone back to Unix seconds. If the local time occurs twice because clocks are set back,
 * returns the first one.
 */
export function toUnixTime(timeZone: string, localTime: number) {
  const before = getUtcOffset(timeZone, localTime - 86_400);
  const after = getUtcOffset(timeZone, localTime + 86_400);
  if (before === after || getUtcOffset(timeZone, localTime - before) === before) return localTime - before;
  return localTime - (getUtcOffset(timeZone, localTime - after) === after ? after : before);
}

const { timeZone: machineZone } = Intl.DateTimeFormat().resolvedOptions();

/**
 * The time zone of this machine if it is in the list, otherwise UTC. It is the default for the server's sample events,
 * so that they take place at sensible hours.
 */
export const getMachineTimeZone = (zones: TimeZone[]) =>
  zones.find(({ name }) => name === machineZone) ?? zones.find(({ name }) => name === 'UTC')!;
