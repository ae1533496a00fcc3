import { ChangeDetectionStrategy, Component, input } from '@angular/core';

@Component({
  selector: 'calendar-navigation-bar',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarNavigationBarComponent {
  readonly isMobile = input(false);
}
