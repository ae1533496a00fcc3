import { NgModule, Pipe, type PipeTransform } from '@angular/core';
import dayjs from '~/core/helpers/dayjs';

/** A time of the server, given in seconds, in local time. */
@Pipe({ name: 'unixDate' })
export class UnixDatePipe implements PipeTransform {
  transform(seconds: number | null | undefined, pattern = 'MM-DD-YYYY'): string {
    return seconds ? dayjs.unix(seconds).format(pattern) : '';
  }
}

@NgModule({ imports: [UnixDatePipe], exports: [UnixDatePipe] })
export class UnixDateModule {}
