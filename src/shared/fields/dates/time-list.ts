import dayjs, { type Dayjs } from './dayjs';

/** Minutes between two times of the list. */
export const intervalDiffer = 30;

const minutesOfDay = 24 * 60;

export interface TimeListLimits {
  /** The list begins half an hour later, and tells how long after it each time is. */
  startTime?: Dayjs | null;
  /** The list stops before it. */
  endTime?: Dayjs | null;
  minsText?: string;
  hrText?: string;
  hrsText?: string;
}

export interface TimeInterval {
  time: string;
  /** Since `startTime`: "1.5 hrs". */
  duration: string;
}

/** The times to choose from, on the day of `startTime` or today. */
export function splitDayByIntervals({ startTime, endTime, ...words }: TimeListLimits) {
  if (endTime && !endTime.isSame(startTime ?? dayjs(), 'day')) return [];
  const first = firstMinute(startTime);
  const end = endTime ? minuteOf(endTime) : minutesOfDay;
  const times: TimeInterval[] = [];
  for (let minute = first; minute < end; minute += intervalDiffer) {
    const duration = startTime ? parseDuration(minute - first + intervalDiffer, words) : '';
    times.push({ time: textOf(minute), duration });
  }
  return times;
}

/** Which time of the list is nearest to the given one. */
export function nearestInterval(time: Dayjs, startTime?: Dayjs | null) {
  return Math.floor(minuteOf(time) / intervalDiffer) - Math.floor(firstMinute(startTime) / intervalDiffer);
}

export function parseDuration(minutes: number, { minsText, hrText, hrsText }: TimeListLimits) {
  if (minutes < 60) return `${minutes} ${minsText}`;
  if (minutes === 60) return `1 ${hrText}`;
  return `${(minutes / 60).toLocaleString(dayjs.locale())} ${hrsText}`;
}

/** Reads "5:30 PM", "5pm", "17.30" and "1730", also with more behind it, as a time of today. */
export function readTime(text: string) {
  const [, hours, minutes = '0', half] = /^\s*(\d{1,2}?)(?:[:.]?(\d\d))?(?!\d)\s*([ap])?/i.exec(text) ?? [];
  const hour = half ? (Number(hours) % 12) + (half.toLowerCase() === 'p' ? 12 : 0) : Number(hours);
  const isTime = hour < 24 && Number(minutes) < 60;
  return isTime ? dayjs().startOf('day').hour(hour).minute(Number(minutes)) : null;
}

function firstMinute(startTime?: Dayjs | null) {
  return startTime ? minuteOf(startTime) + intervalDiffer : 0;
}

function minuteOf(time: Dayjs) {
  return time.hour() * 60 + time.minute();
}

/** In a day without a change of the clocks. */
function textOf(minute: number) {
  return dayjs.utc(0).add(minute, 'minute').format('LT');
}
