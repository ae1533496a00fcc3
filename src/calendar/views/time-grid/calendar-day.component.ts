import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { select } from '@ngxs/store';
import { CalendarDayAllComponent } from './calendar-day-all.component';
import { TimeGridComponent } from './time-grid.component';
import { BaseCalendarWidget } from '../base-calendar-widget';
import { GridSelectors } from '../grid.selectors';

@Component({
  selector: 'calendar-day',
  imports: [CalendarDayAllComponent, TimeGridComponent],
  template: `
    <zel-time-grid [days]="days()" [period]="period()">
      <calendar-day-all [events]="dayView().allDays" [isMobile]="isMobile()" />
    </zel-time-grid>
  `,
  styles: ':host { display: block; height: 100%; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarDayComponent extends BaseCalendarWidget {
  protected readonly dayView = select(GridSelectors.dayView);
  protected readonly period = select(GridSelectors.day);
  protected readonly days = computed(() => [this.dayView().blocks]);
}
