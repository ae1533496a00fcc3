import { formatDate } from '~/core/pipes/format-date';
import type { DateInput } from '~/core/pipes/to-localised-date';
import { dateLocale } from '~/core/texts/date-locale';

/** Returns a very short name of a weekday, for example "S" in English and «Вс» in Russian. */
export function getShortWeekdayName(date: DateInput) {
  const name = formatDate(date, 'dd');
  return dateLocale() === 'en' ? name.charAt(0) : name;
}
