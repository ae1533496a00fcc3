import { Pipe, type PipeTransform } from '@angular/core';
import { currentTime } from '~/core/current-time';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';

@Pipe({ name: 'isCurrentDay', pure: false })
export class IsCurrentDayPipe implements PipeTransform {
  transform(date: Date | Dayjs | null | undefined): boolean {
    currentTime();
    return !!date && dayjs(date).isSame(dayjs(), 'day');
  }
}
