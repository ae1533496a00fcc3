import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ItineraryEvent } from '../../data/open-event/itinerary-event';
@Component({
  selector: 'itinerary-list',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItineraryListComponent {
  readonly isEditMode = input(false);

  readonly openEvent = output<ItineraryEvent>();
  readonly addEvent = output();
}
