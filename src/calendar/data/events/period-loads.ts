import { Injectable, inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import { EMPTY, switchMap, tap } from 'rxjs';
import { CalendarEventApiService } from './calendar-event-api.service';
import { CalendarEventListOperators } from './calendar-event-list-operators';
import { CalendarEventsGetNotificationsByRouteParams, ProcessCalendarEvents } from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { CalendarPeriodService } from './calendar-period.service';
import { getNewAlreadyLoadedModel, isEventsAlreadyLoaded } from './loaded-date-range';
import { PeriodChanging } from '../navigation/calendar-navigation-bar.actions';
import { CalendarEventType } from '~/core/enums/calendar';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventsFilter } from '~/core/models/calendar-events-filter';
import { askForTeam } from '~/core/session/ask-for-team';
import { whenEnded } from '~/core/store/when-ended';

type Context = StateContext<CalendarEventsStateModel>;

const eventTypes = [CalendarEventType.Private, CalendarEventType.KeyEvent];

/** Loads each period once. What is held of it shows at once; the reply adds. */
@Injectable({ providedIn: 'root' })
export class PeriodLoads {
  private readonly api = inject(CalendarEventApiService);
  private readonly periods = inject(CalendarPeriodService);
  private readonly store = inject(Store);

  private wanted?: CalendarEventsFilter;
  /** What was asked for before the last `renew` may lack a change. */
  private age = 0;
  private ageOfRows = 0;

  load(context: Context) {
    const { getState, patchState, dispatch } = context;
    const period = (this.wanted = this.periods.getFilterTime());
    const isWanted = () => this.wanted === period;
    const isHeld = isEventsAlreadyLoaded(period, getState().loadedDateRange);
    patchState({ hasFailed: false, isLoading: !isHeld });
    const shown = dispatch([new ProcessCalendarEvents(null), new CalendarEventsGetNotificationsByRouteParams()]);
    if (isHeld) return shown.pipe(whenEnded(() => dispatch(new PeriodChanging(false))));

    const age = this.age;
    return askForTeam(this.store, () => this.api.search({ ...period, eventTypes })).pipe(
      switchMap(rows => {
        if (age !== this.age) return EMPTY;
        this.takeIn(context, period, rows ?? []);
        return dispatch([new ProcessCalendarEvents(null), new CalendarEventsGetNotificationsByRouteParams()]);
      }),
      tap({ error: () => isWanted() && patchState({ hasFailed: true }) }),
      whenEnded(() => {
        if (!isWanted()) return;
        patchState({ isLoading: false });
        dispatch(new PeriodChanging(false));
      }),
    );
  }

  /** The held rows stay in sight until the next reply takes their place. */
  renew({ patchState }: Context) {
    this.age++;
    patchState({ loadedDateRange: null });
  }

  private takeIn({ getState, patchState }: Context, period: CalendarEventsFilter, rows: CalendarEventItem[]) {
    const { events, loadedDateRange } = getState();
    const held = this.ageOfRows === this.age ? events : [];
    this.ageOfRows = this.age;
    const items = CalendarEventListOperators.fromServerRows(rows, held);
    patchState({
      events: CalendarEventListOperators.mergeByStartAndIdentity(items)(held),
      loadedDateRange: getNewAlreadyLoadedModel(period, loadedDateRange),
    });
  }
}
