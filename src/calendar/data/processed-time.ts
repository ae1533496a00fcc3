import { formatDate } from '~/core/pipes/format-date';
import { dateLocale } from '~/core/texts/date-locale';

/** By language and minute of the day: a full month names hundreds of times, and most of them often. */
const knownTimes = new Map<string, string>();

/** "9:05a". */
export function getProcessedTime(moment?: number | null) {
  if (!moment) return '';
  const date = new Date(moment * 1000);
  const key = `${dateLocale()} ${date.getHours()}:${date.getMinutes()}`;
  const time = knownTimes.get(key) ?? formatDate(date, 'h:mma').replace(/(?<=[ap])m$/i, '');
  knownTimes.set(key, time);
  return time;
}
