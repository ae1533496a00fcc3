const hour = 3600;

/** The present in Unix seconds, as everything on the wire has it. */
export const now = () => Math.floor(Date.now() / 1000);

export const hoursAgo = (hours: number) => now() - Math.round(hours * hour);
export const daysAgo = (days: number) => hoursAgo(days * 24);

/** A time of day, such as "17:30", so many days ago. */
export function dayAt(days: number, time: string) {
  const [hours, minutes] = time.split(':').map(Number);
  return new Date(daysAgo(days) * 1000).setHours(hours, minutes, 0, 0) / 1000;
}
