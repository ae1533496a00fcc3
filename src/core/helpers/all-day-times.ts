// The server stores the dates of all-day events in UTC. These functions convert them to the same dates in local time,
// and back.

/** Converts 08:00 UTC to 08:00 local time on the same date. Takes and returns Unix seconds. */
export function reinterpretUtcAsLocal(seconds: number) {
  const date = new Date(seconds * 1000);
  const [year, month, day] = [date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate()];
  return new Date(year, month, day, date.getUTCHours(), date.getUTCMinutes(), date.getUTCSeconds()).getTime() / 1000;
}

/** Converts 08:00 local time to 08:00 UTC on the same date. Takes and returns Unix seconds. */
export function reinterpretLocalAsUtc(seconds: number) {
  const date = new Date(seconds * 1000);
  const [year, month, day] = [date.getFullYear(), date.getMonth(), date.getDate()];
  return Date.UTC(year, month, day, date.getHours(), date.getMinutes(), date.getSeconds()) / 1000;
}

/**
 * Converts any local time to 00:00 UTC on the same date, even if the local day begins at 01:00 because of a clock
 * change. Takes and returns Unix seconds.
 */
export function getUtcMidnightOfLocalDate(seconds: number) {
  const date = new Date(seconds * 1000);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 1000;
}
