import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { CalendarEventType } from '~/core/enums/calendar';
@Component({
  selector: 'edit-event-sheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditEventSheetComponent {
  readonly isWithoutRouting = input(false);
  readonly calendarEventType = input<CalendarEventType>();

  readonly back = output();
  /** Whether guests may be invited. */
  readonly changeAssign = output<boolean>();
}
