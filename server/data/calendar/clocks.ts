import type { TimeZone } from '../time-zones';

/** Making a formatter takes a hundred times as long as using it. */
const formats = new Map<string, Intl.DateTimeFormat>();

function formatOf(timeZone: string) {
  const n = 'numeric';
  const fields = { year: n, month: n, day: n, hour: n, minute: n, second: n } as const;
  const format = formats.get(timeZone) ?? new Intl.DateTimeFormat('en-US', { ...fields, timeZone, hourCycle: 'h23' });
  formats.set(timeZone, format);
  return format;
}

/** Seconds east of UTC. */
export function offsetAt(timeZone: string, moment: number) {
  if (timeZone === 'UTC') return 0;
  const numbers = formatOf(timeZone)
    .format(moment * 1000)
    .match(/\d+/g)!
    .map(Number);
  const [month, day, year, hour, minute, second] = numbers;
  return Date.UTC(year, month - 1, day, hour, minute, second) / 1000 - moment;
}

/** What the zone's clocks show, written as if it were a time of UTC. */
export const readingIn = (timeZone: string, moment: number) => moment + offsetAt(timeZone, moment);

/** When the zone's clocks show this. A time that they show twice is the first one; one that they skip comes late. */
export function momentIn(timeZone: string, reading: number) {
  const before = offsetAt(timeZone, reading - 86_400);
  const after = offsetAt(timeZone, reading + 86_400);
  if (before === after || offsetAt(timeZone, reading - before) === before) return reading - before;
  return reading - (offsetAt(timeZone, reading - after) === after ? after : before);
}

const { timeZone: machineZone } = Intl.DateTimeFormat().resolvedOptions();

/** That of the machine where the list has it, so that the first events stand at sensible hours. */
export const homeZoneIn = (zones: TimeZone[]) =>
  zones.find(({ name }) => name === machineZone) ?? zones.find(({ name }) => name === 'UTC')!;
