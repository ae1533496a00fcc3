import { ChangeDetectionStrategy, Component } from '@angular/core';
import { select } from '@ngxs/store';
import { CalendarWeekAllDayComponent } from './calendar-week-all-day.component';
import { TimeGridComponent } from './time-grid.component';
import { BaseCalendarWidget } from '../base-calendar-widget';
import { GridSelectors } from '../grid.selectors';

@Component({
  selector: 'calendar-week',
  imports: [CalendarWeekAllDayComponent, TimeGridComponent],
  template: `
    <zel-time-grid [days]="weekView().blocks" [period]="period()">
      <calendar-week-all-day [isMobile]="isMobile()" [week]="weekView()" />
    </zel-time-grid>
  `,
  styles: ':host { display: block; height: 100%; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarWeekComponent extends BaseCalendarWidget {
  protected readonly weekView = select(GridSelectors.weekView);
  protected readonly period = select(GridSelectors.week);
}
