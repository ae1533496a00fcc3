import { Pipe, type PipeTransform } from '@angular/core';
import { clock } from '~/core/clock';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';

@Pipe({ name: 'isCurrentDay', pure: false })
export class IsCurrentDayPipe implements PipeTransform {
  transform(date: Date | Dayjs | null | undefined): boolean {
    clock();
    return !!date && dayjs(date).isSame(dayjs(), 'day');
  }
}
