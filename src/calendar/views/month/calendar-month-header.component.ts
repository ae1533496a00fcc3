import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { getWeekDays } from '../../data/calendar-periods';
import { getShortWeekdayName } from '../../data/get-short-weekday-name';
import dayjs from '~/core/helpers/dayjs';
import { DateFormatPipe } from '~/core/pipes/date-format.pipe';

const week = getWeekDays(dayjs());

@Component({
  selector: 'calendar-month-header',
  imports: [DateFormatPipe],
  template: `
    @for (day of week; track day) {
      @if (isMobile()) {
        <span>{{ getShortWeekdayName(day) }}</span>
      } @else {
        <span class="whole">{{ day | dateFormat: 'dddd' }}</span>
        <span class="short">{{ day | dateFormat: 'ddd' }}</span>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(7, minmax(0, 1fr));
      align-items: center;
      height: 36px;
      color: var(--ink-soft);
      font-size: var(--text-small);
      text-align: center;
    }

    span {
      overflow: hidden;
      text-overflow: ellipsis;
    }

    span::first-letter {
      text-transform: uppercase;
    }

    .short {
      display: none;
    }

    @container (width < 700px) {
      .whole {
        display: none;
      }

      .short {
        display: block;
      }
    }

    @media (height <= 767px) and (width >= 960px) {
      :host {
        height: 20px;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarMonthHeaderComponent {
  readonly isMobile = input(false);

  protected readonly getShortWeekdayName = getShortWeekdayName;
  protected readonly week = week;
}
