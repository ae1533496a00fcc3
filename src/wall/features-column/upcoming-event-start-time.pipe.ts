import { Pipe, type PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { clock } from '~/core/clock';
import dayjs from '~/core/helpers/dayjs';
import { formatDate } from '~/core/pipes/format-date';

const texts = 'FEATURES_WALL.UPCOMING_EVENTS';

/** Counts down to what begins today, and names the day of all else. Takes Unix seconds. */
@Pipe({ name: 'upcomingEventStartTime', pure: false })
export class UpcomingEventStartTimePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(startTime: number): string {
    clock();
    const now = dayjs();
    const start = dayjs.unix(startTime);
    if (start.isSame(now, 'day')) return this.countDown(start.diff(now, 'minute', true));
    if (start.isSame(now.add(1, 'day'), 'day')) return `${this.text('TOMORROW')}, ${formatDate(startTime, 'h:mm A')}`;
    return formatDate(startTime, start.isBefore(now.add(1, 'week')) ? 'ddd, h:mm A' : 'ddd, MMM Do, h:mm A');
  }

  private countDown(timeLeft: number) {
    const all = Math.ceil(timeLeft);
    const [hours, minutes] = [Math.floor(all / 60), all % 60];
    return [this.text('IN'), ...(hours ? [this.text('HOURS', { hours })] : []), this.text('MINUTES', { minutes })].join(
      ' ',
    );
  }

  private text(key: string, params?: Record<string, number>) {
    return this.translate.instant(`${texts}.${key}`, params);
  }
}
