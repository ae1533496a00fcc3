/** A period whose events are cached, in unix seconds. */
export interface LoadedDateRange {
  startTime: number;
  endTime: number;
}

type Ranges = LoadedDateRange[] | null;

export function isSamePeriod(one: LoadedDateRange, other: LoadedDateRange) {
  return one.startTime === other.startTime && one.endTime === other.endTime;
}

/** Whether the events of the whole period are cached. */
export function isEventsAlreadyLoaded({ startTime, endTime }: LoadedDateRange, ranges: Ranges) {
  return !!ranges?.some(range => range.startTime <= startTime && range.endTime >= endTime);
}

/**
 * Adds a period to the list of cached periods. Periods that overlap are joined. For example, 1–10 and 5–20 become 1–20.
 */
export function getNewAlreadyLoadedModel({ startTime, endTime }: LoadedDateRange, ranges: Ranges): LoadedDateRange[] {
  const isTouchingPeriod = (range: LoadedDateRange) => range.startTime <= endTime && range.endTime >= startTime;
  const joined = (ranges ?? []).filter(isTouchingPeriod);
  return [
    ...(ranges ?? []).filter(range => !isTouchingPeriod(range)),
    {
      startTime: Math.min(startTime, ...joined.map(range => range.startTime)),
      endTime: Math.max(endTime, ...joined.map(range => range.endTime)),
    },
  ];
}
