import { Pipe, type PipeTransform } from '@angular/core';
import { type DateInput, dateOf } from './date-of';

@Pipe({ name: 'dateFormat', pure: false })
export class DateFormatPipe implements PipeTransform {
  transform(date: DateInput, pattern: string): string {
    return dateOf(date)?.format(pattern) ?? '';
  }
}
