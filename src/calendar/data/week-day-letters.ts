import { formatDate } from '~/core/pipes/format-date';
import type { DateInput } from '~/core/pipes/date-of';
import { dateLocale } from '~/core/texts/date-locale';

/** The shortest that tells the days apart: "S", «Вс». */
export function getWeekDayLetters(date: DateInput) {
  return formatDate(date, 'dd').slice(0, dateLocale() === 'en' ? 1 : undefined);
}
