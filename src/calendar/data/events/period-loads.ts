import { Injectable, inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import { switchMap } from 'rxjs';
import { CalendarEventApiService } from './calendar-event-api.service';
import {
  CalendarEventsGetNotificationsByRouteParams,
  GetListCalendarEvents,
  ProcessCalendarEvents,
} from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { CalendarPeriodService } from './calendar-period.service';
import { type ChangeOfRows, HeldPeriods } from './held-periods';
import { type LoadedDateRange, isEventsAlreadyLoaded } from './loaded-date-range';
import { PeriodChanging } from '../navigation/calendar-navigation-bar.actions';
import { PeriodRequest } from '../period-request';
import { CalendarEventType } from '~/core/enums/calendar';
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
  private readonly request = new PeriodRequest();

  load({ getState, patchState, dispatch }: Context) {
    const period = this.periods.getFilterTime();
    const running = this.request.find(period);
    if (running) {
      dispatch(new ProcessCalendarEvents(null));
      return running;
    }
    this.request.want(period);
    const show = () => dispatch([new ProcessCalendarEvents(null), new CalendarEventsGetNotificationsByRouteParams()]);
    const isHeld = isEventsAlreadyLoaded(period, getState().loadedDateRange);
    patchState({ hasFailed: false, isLoading: !isHeld });
    if (isHeld) return show().pipe(whenEnded(() => dispatch(new PeriodChanging(false))));

    dispatch(new ProcessCalendarEvents(null));
    const reply = askForTeam(this.store, () => this.api.search({ ...period, eventTypes })).pipe(
      this.held.takeIn(period, () => {
        const { events: rows, loadedDateRange } = getState();
        return { rows, loadedDateRange };
      }),
      switchMap(({ rows: events, loadedDateRange }) => {
        patchState({ events, loadedDateRange });
        return show();
      }),
    );
    return this.request.send(reply, hasFailed => {
      patchState({ hasFailed, isLoading: false });
      dispatch(new PeriodChanging(false));
    });
  }

  isWanted(period: LoadedDateRange) {
    return this.request.isWanted(period);
  }

  change({ getState, patchState }: Context, change: ChangeOfRows) {
    patchState({ events: this.held.change(getState().events, change) });
  }

  /** Something may have been missed. Whoever looks at the calendar gets it at once, the others when they open it. */
  renew({ patchState, dispatch }: Context) {
    const isAwaited = this.held.isLoading || this.periods.isOpen();
    this.request.forget();
    patchState(this.held.renew());
    if (isAwaited) dispatch(new GetListCalendarEvents());
  }
}
