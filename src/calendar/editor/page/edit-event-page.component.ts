import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { CalendarEventType } from '~/core/enums/calendar';
@Component({
  selector: 'edit-event-page',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditEventPageComponent {
  /** Placed in a sheet, it tells by its outputs what it would otherwise open. */
  readonly isWithoutRouting = input(false);

  readonly back = output();
  /** Whether guests may be invited. */
  readonly changeAssign = output<boolean>();
  readonly addItinerary = output<CalendarEventType>();
  readonly viewInCalendar = output();
}
