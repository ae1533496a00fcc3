import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

@Component({
  selector: 'calendar-page',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarPageComponent {
  /** Names the event that a link leads to. */
  readonly routerUrl = input<string | null>(null);
  readonly routerUrlDone = output();
}
