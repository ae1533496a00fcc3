import { type OperatorFunction, filter, finalize, map, pipe } from 'rxjs';
import { CalendarEventListOperators } from './calendar-event-list-operators';
import { type LoadedDateRange, getNewAlreadyLoadedModel } from './loaded-date-range';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';

type Rows = CalendarEventItem[];

export type ChangeOfRows = (rows: Rows) => Rows;

interface Held {
  rows: Rows;
  loadedDateRange: LoadedDateRange[] | null;
}

/** Gathers the rows of one source, period by period. */
export class HeldPeriods {
  /** For each running request, what has changed since it was sent: the server may have answered it before. */
  private readonly running = new Set<ChangeOfRows[]>();
  private isOutOfDate = false;

  get isLoading() {
    return this.running.size > 0;
  }

  /** The held rows stay in sight until the next reply takes their place. */
  renew() {
    this.running.clear();
    this.isOutOfDate = true;
    return { loadedDateRange: null };
  }

  change(rows: Rows, change: ChangeOfRows) {
    this.running.forEach(changes => changes.push(change));
    return change(rows);
  }

  /** Joins a reply with what is held by then. One to a request from before the last renewal is dropped. */
  takeIn(period: LoadedDateRange, getHeld: () => Held): OperatorFunction<Rows | null, Held> {
    const changes: ChangeOfRows[] = [];
    this.running.add(changes);
    return pipe(
      filter(() => this.running.has(changes)),
      map(reply => {
        const { rows, loadedDateRange } = getHeld();
        const held = this.isOutOfDate ? [] : rows;
        this.isOutOfDate = false;
        const items = CalendarEventListOperators.fromServerRows(reply ?? [], held);
        return {
          rows: changes.reduce(
            (rows, change) => change(rows),
            CalendarEventListOperators.mergeByStartAndIdentity(items)(held),
          ),
          loadedDateRange: getNewAlreadyLoadedModel(period, loadedDateRange),
        };
      }),
      finalize(() => this.running.delete(changes)),
    );
  }
}
