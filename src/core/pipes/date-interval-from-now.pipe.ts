import { Pipe, type PipeTransform } from '@angular/core';
import { type DateInput, dateOf } from './date-of';
import { clock } from '~/core/clock';

@Pipe({ name: 'dateIntervalFromNow', pure: false })
export class DateIntervalFromNowPipe implements PipeTransform {
  transform(date: DateInput): string {
    clock();
    return dateOf(date)?.fromNow() ?? '';
  }
}
