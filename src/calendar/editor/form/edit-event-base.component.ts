import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { EventForm } from '../data/event-form';
import type { ItineraryEvent } from '../../data/open-event/itinerary-event';

/** Toolbar and fields of an event, for its page and for a sub-event's sheet. */
@Component({
  selector: 'edit-event-base',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditEventBaseComponent {
  readonly editor = input.required<EventForm>();
  readonly isPageMode = input(false);
  /** The event exists already: its calendar stays. */
  readonly isEditEvent = input(false);
  readonly isDuplicate = input(false);

  readonly back = output();
  readonly save = output();
  readonly assignUsers = output();
  readonly addItinerary = output();
  readonly goToItinerary = output<ItineraryEvent>();
}
