import { Directive } from '@angular/core';
import { select } from '@ngxs/store';
import { nearestPlace } from './nearest-place';
import { CalendarViewSelectors } from '../../data/navigation/calendar-view.selectors';
import { TabStopDirective } from '~/core/gestures/tab-stop.directive';

/** Makes a grid one stop of the Tab key. From there the arrows lead to the events that lie their way. */
@Directive({ selector: '[zelGridKeys]', host: { role: 'group', '[attr.aria-label]': 'title()' } })
export class GridKeysDirective extends TabStopDirective {
  protected readonly title = select(CalendarViewSelectors.currentViewDate);

  /** A press on an empty place leaves the grid as it is. */
  protected override enter() {
    if (this.element.matches(':focus-visible')) super.enter();
  }

  protected override move(event: KeyboardEvent) {
    const entries = this.entries();
    const from = entries.indexOf(document.activeElement as HTMLElement);
    if (from < 0 || event.altKey || event.ctrlKey || event.metaKey) return;
    const places = entries.map(entry => entry.getBoundingClientRect());
    const next = nearestPlace(places, from, event.key);
    if (next === undefined) return;
    event.preventDefault();
    entries[next].focus();
  }
}
