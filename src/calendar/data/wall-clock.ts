import { type OffsetAt, momentOf } from './zone-offsets';
import { toLocalReading, toUtcMidnight } from '~/core/helpers/all-day-times';

/** What a clock reads at a moment, as if it were that of UTC, and when it reads so. */
export interface Clock {
  toReading(moment: number): number;
  toMoment(reading: number): number;
}

/** All-day events go by dates alone. */
export const dayClock: Clock = { toReading: toUtcMidnight, toMoment: toLocalReading };

export function clockOf(offsetAt: OffsetAt): Clock {
  return {
    toReading: moment => moment + offsetAt(moment),
    toMoment: reading => momentOf(reading, offsetAt),
  };
}
