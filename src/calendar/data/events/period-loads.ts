import { Injectable, inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import { EMPTY, switchMap, tap } from 'rxjs';
import { CalendarEventApiService } from './calendar-event-api.service';
import { CalendarEventsGetNotificationsByRouteParams, ProcessCalendarEvents } from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { CalendarPeriodService } from './calendar-period.service';
import { HeldPeriods } from './held-periods';
import { isEventsAlreadyLoaded } from './loaded-date-range';
import { PeriodChanging } from '../navigation/calendar-navigation-bar.actions';
import { CalendarEventType } from '~/core/enums/calendar';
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

  private readonly held = new HeldPeriods();
  private wanted?: CalendarEventsFilter;

  load(context: Context) {
    const { getState, patchState, dispatch } = context;
    const period = (this.wanted = this.periods.getFilterTime());
    const isWanted = () => this.wanted === period;
    const isHeld = isEventsAlreadyLoaded(period, getState().loadedDateRange);
    patchState({ hasFailed: false, isLoading: !isHeld });
    const shown = dispatch([new ProcessCalendarEvents(null), new CalendarEventsGetNotificationsByRouteParams()]);
    if (isHeld) return shown.pipe(whenEnded(() => dispatch(new PeriodChanging(false))));

    const takeIn = this.held.ask(period);
    return askForTeam(this.store, () => this.api.search({ ...period, eventTypes })).pipe(
      switchMap(reply => {
        const { events, loadedDateRange } = getState();
        const taken = takeIn(reply, { rows: events, loadedDateRange });
        if (!taken) return EMPTY;
        patchState({ events: taken.rows, loadedDateRange: taken.loadedDateRange });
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

  renew({ patchState }: Context) {
    patchState(this.held.renew());
  }
}
