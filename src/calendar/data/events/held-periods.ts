import { CalendarEventListOperators } from './calendar-event-list-operators';
import { type LoadedDateRange, getNewAlreadyLoadedModel } from './loaded-date-range';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';

interface Held {
  rows: CalendarEventItem[];
  loadedDateRange: LoadedDateRange[] | null;
}

/** Gathers the rows of one source, period by period. */
export class HeldPeriods {
  /** What was asked for before the last renewal may lack a change. */
  private age = 0;
  private ageOfRows = 0;

  /** The held rows stay in sight until the next reply takes their place. */
  renew() {
    this.age++;
    return { loadedDateRange: null };
  }

  /** Called with the request. What it answers takes the reply in, or gives nothing for one that is out of date. */
  ask(period: LoadedDateRange) {
    const { age } = this;
    return (reply: CalendarEventItem[] | null, { rows, loadedDateRange }: Held): Held | null => {
      if (age !== this.age) return null;
      const held = this.ageOfRows === age ? rows : [];
      this.ageOfRows = age;
      const items = CalendarEventListOperators.fromServerRows(reply ?? [], held);
      return {
        rows: CalendarEventListOperators.mergeByStartAndIdentity(items)(held),
        loadedDateRange: getNewAlreadyLoadedModel(period, loadedDateRange),
      };
    };
  }
}
