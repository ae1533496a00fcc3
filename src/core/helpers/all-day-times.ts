// The server keeps all-day events on the days of UTC. Here they stand on the same dates of the browser's clock, which
// may not have shifted by the same hours at both ends.

/** The moment (unix seconds) at which the browser's clock reads what that of UTC does at the given one. */
export function toLocalReading(moment: number) {
  const date = new Date(moment * 1000);
  const [year, month, day] = [date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate()];
  return new Date(year, month, day, date.getUTCHours(), date.getUTCMinutes(), date.getUTCSeconds()).getTime() / 1000;
}

/** The way back. */
export function toUtcReading(moment: number) {
  const date = new Date(moment * 1000);
  const [year, month, day] = [date.getFullYear(), date.getMonth(), date.getDate()];
  return Date.UTC(year, month, day, date.getHours(), date.getMinutes(), date.getSeconds()) / 1000;
}

/** The same for a start: some clocks skip midnight, and then the local day begins at one. */
export function toUtcMidnight(moment: number) {
  const date = new Date(moment * 1000);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 1000;
}
