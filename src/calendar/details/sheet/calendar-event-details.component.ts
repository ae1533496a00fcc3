import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({
  selector: 'calendar-event-details',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarEventDetailsComponent {}
