import type { Dayjs } from '~/core/helpers/dayjs';

/** Both ends belong to it. */
export interface CalendarPeriod {
  startDate: Dayjs;
  endDate: Dayjs;
}

export function getDayPeriod(date: Dayjs): CalendarPeriod {
  return { startDate: date.startOf('day'), endDate: date.endOf('day') };
}
