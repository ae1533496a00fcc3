import { Pipe, type PipeTransform } from '@angular/core';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';

@Pipe({ name: 'isCurrentDay' })
export class IsCurrentDayPipe implements PipeTransform {
  transform(date: Date | Dayjs | null | undefined): boolean {
    return !!date && dayjs(date).isSame(dayjs(), 'day');
  }
}
