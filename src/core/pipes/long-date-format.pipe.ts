import { Pipe, type PipeTransform } from '@angular/core';
import { type DateInput, dateOf } from './date-of';
import { formatDate } from './format-date';
import { DatePatternConstants } from '~/core/enums/dates';

const { dateFormat, dayFormat, fullDayFormat, timeFormat } = DatePatternConstants;

/** A date, or a range whose end repeats no more of the start than it must. */
@Pipe({ name: 'longDateFormat', pure: false })
export class LongDateFormatPipe implements PipeTransform {
  transform(startDate: DateInput, pattern: string, endDate?: DateInput): string {
    const start = dateOf(startDate);
    const end = dateOf(endDate);
    const startText = formatDate(start, pattern);
    if (!start || !end || formatDate(end, pattern) === startText) return startText;
    const endText = formatDate(end, pattern === fullDayFormat ? dayFormat : pattern);
    const isLaterDay = pattern === timeFormat && Math.abs(end.diff(start, 'hour')) >= 24;
    return `${startText} - ${endText}${isLaterDay ? ` (${end.format(dateFormat)})` : ''}`;
  }
}
