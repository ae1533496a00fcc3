import { Pipe, type PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type EventTimes, OneDayEventPipe } from './one-day-event.pipe';
import { EventDateFormatKind } from '~/core/enums/calendar';
import dayjs from '~/core/helpers/dayjs';

interface DatedEvent extends EventTimes {
  isAllDay?: boolean;
}

@Pipe({ name: 'eventDateFormat' })
export class EventDateFormatPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);
  private readonly oneDayEvent = new OneDayEventPipe();

  transform(event: DatedEvent | null | undefined, kind?: EventDateFormatKind): string {
    if (event?.startTime == null || event.endTime == null) return '';
    const { startTime, endTime, isAllDay } = event;
    const isOneDay = this.oneDayEvent.transform(event);
    const start = (pattern: string) => dayjs.unix(startTime).format(pattern);
    const range = (pattern: string) => `${start(pattern)} - ${dayjs.unix(endTime).format(pattern)}`;
    const days = (pattern: string) => (isOneDay ? start(pattern) : range(pattern));
    switch (kind) {
      case EventDateFormatKind.Time:
        if (isAllDay) return this.translate.instant('CALENDAR.ALL_DAY');
        return range(isOneDay ? 'h:mm a' : 'dddd, h:mm a');
      case EventDateFormatKind.ShortTime:
        return isAllDay ? this.translate.instant('CALENDAR.ALL_DAY_EVENT') : range('h:mm a');
      case EventDateFormatKind.ShortDay:
        return days('dddd, Do');
      default:
        return days('dddd, MMMM D, YYYY');
    }
  }
}
