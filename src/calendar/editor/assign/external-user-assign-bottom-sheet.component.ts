import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { EventAssignData, EventAssignResult } from '../../data/open-event/event-assign-result';
@Component({
  selector: 'external-user-assign-bottom-sheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExternalUserAssignBottomSheetComponent {
  /** Placed in a page, it takes its data from there and answers by its outputs. */
  readonly isPageMode = input(false);
  readonly pageData = input<EventAssignData>();

  readonly save = output<EventAssignResult>();
  readonly back = output();
}
