import { Pipe, type PipeTransform } from '@angular/core';
import { formatDate } from './format-date';

/** A time of the server, given in seconds, in local time. */
@Pipe({ name: 'unixDate', pure: false })
export class UnixDatePipe implements PipeTransform {
  transform(seconds: number | null | undefined, pattern = 'MM-DD-YYYY'): string {
    return seconds ? formatDate(seconds, pattern) : '';
  }
}
