import dayjs, { type Dayjs } from '~/core/helpers/dayjs';
import { dateLocale } from '~/core/texts/date-locale';

export type DateInput = number | Date | Dayjs | null | undefined;

/** Numbers are Unix seconds; whatever is no date gives nothing. What is written of it follows the language. */
export function dateOf(value: DateInput) {
  const isDate = typeof value === 'number' || value instanceof Date || dayjs.isDayjs(value);
  if (!isDate) return null;
  const date = typeof value === 'number' ? dayjs.unix(value) : dayjs(value);
  return date.isValid() ? date.locale(dateLocale()) : null;
}
