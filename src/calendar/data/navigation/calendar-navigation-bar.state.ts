import { Injectable, computed, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Action, type NgxsOnInit, State, type StateContext, Store } from '@ngxs/store';
import { pairwise } from 'rxjs';
import { CalendarBaseLayoutSelectors } from './calendar-base-layout.selectors';
import * as NavigationBarActions from './calendar-navigation-bar.actions';
import { CALENDAR_NAVIGATION_BAR_STATE, type CalendarNavigationBarStateModel } from './calendar-navigation-bar.token';
import { CalendarViewStorage } from './calendar-view-storage';
import { changePeriod, changePeriodByMonth, onSwipe } from '../period-steps';
import { getCurrentViewNavigationBarIcon } from '../view-titles';
import { currentTime } from '~/core/current-time';
import { CalendarKind, CalendarView, KeyEventsViewMode } from '~/core/enums/calendar';
import dayjs from '~/core/helpers/dayjs';

type Context = StateContext<CalendarNavigationBarStateModel>;

const labels = new Map([
  [CalendarView.Day, 'CALENDAR.DAY'],
  [CalendarView.Week, 'CALENDAR.WEEK'],
]);

/** The selected date and view, which determine the visible period. */
@State<CalendarNavigationBarStateModel>({
  name: CALENDAR_NAVIGATION_BAR_STATE,
  defaults: {
    currentCalendarViewMode: CalendarView.Month,
    currentViewIcon: '',
    currentViewLabel: '',
    isPeriodChanging: false,
    keyEventsViewMode: KeyEventsViewMode.Board,
    selectedDate: dayjs(),
  },
})
@Injectable()
export class CalendarNavigationBarState implements NgxsOnInit {
  private readonly store = inject(Store);
  private readonly storage = inject(CalendarViewStorage);
  private readonly translate = inject(TranslateService);

  private readonly days = toObservable(computed(() => new Date(currentTime()).toDateString()));

  ngxsOnInit(context: Context) {
    context.patchState({ currentCalendarViewMode: this.storage.get(), selectedDate: dayjs() });
    this.updateViewIconAndLabel(context);
    this.days.pipe(pairwise()).subscribe(([yesterday]) => this.selectNewDayAtMidnight(context, yesterday));
  }

  @Action(NavigationBarActions.ChangeNavigationBarMode)
  updateViewIconAndLabel({ getState, patchState }: Context) {
    const view = getState().currentCalendarViewMode;
    patchState({
      currentViewIcon: getCurrentViewNavigationBarIcon(view),
      currentViewLabel: this.translate.instant(labels.get(view) ?? 'CALENDAR.MONTH'),
    });
  }

  @Action(NavigationBarActions.SetCurrentCalendarViewMode)
  changeView({ patchState, dispatch }: Context, action: NavigationBarActions.SetCurrentCalendarViewMode) {
    const { currentCalendarViewMode } = action;
    patchState({ currentCalendarViewMode });
    this.storage.set(currentCalendarViewMode);
    return dispatch(new NavigationBarActions.ChangeNavigationBarMode());
  }

  @Action(NavigationBarActions.SetSelectedDate)
  setSelectedDate({ patchState }: Context, { date }: NavigationBarActions.SetSelectedDate) {
    patchState({ selectedDate: date });
  }

  @Action(NavigationBarActions.UpdateSelectedDate)
  changeSelectedDate({ dispatch }: Context, { date }: NavigationBarActions.UpdateSelectedDate) {
    return dispatch(new NavigationBarActions.SetSelectedDate(dayjs(date)));
  }

  @Action(NavigationBarActions.SetKeyEventsViewMode)
  setKeyEventsView({ patchState }: Context, { keyEventsViewMode }: NavigationBarActions.SetKeyEventsViewMode) {
    patchState({ keyEventsViewMode });
  }

  @Action(NavigationBarActions.ChangeKeyEventsViewMode)
  switchKeyEventsView({ getState, dispatch }: Context) {
    const { Board, List } = KeyEventsViewMode;
    const isBoard = getState().keyEventsViewMode === Board;
    return dispatch(new NavigationBarActions.SetKeyEventsViewMode(isBoard ? List : Board));
  }

  @Action(NavigationBarActions.ChangeDatePeriod)
  moveByPeriods({ getState, patchState, dispatch }: Context, { value }: NavigationBarActions.ChangeDatePeriod) {
    const { isPeriodChanging, selectedDate, currentCalendarViewMode } = getState();
    if (isPeriodChanging) return;
    patchState({ isPeriodChanging: true });
    const kind = this.store.selectSnapshot(CalendarBaseLayoutSelectors.calendarBaseViewMode);
    const date =
      kind === CalendarKind.KeyEvents
        ? changePeriodByMonth(value, selectedDate)
        : changePeriod(value, currentCalendarViewMode, selectedDate);
    return dispatch(new NavigationBarActions.SetSelectedDate(date));
  }

  /** Stores whether a new period is loading. Clicks on the arrows are ignored while it is. */
  @Action(NavigationBarActions.PeriodChanging)
  setPeriodChanging({ patchState }: Context, { isPeriodChanging }: NavigationBarActions.PeriodChanging) {
    patchState({ isPeriodChanging });
  }

  @Action(NavigationBarActions.CalendarNavigationBarSwipe)
  moveBySwipe({ getState, dispatch }: Context, { swipeDirection }: NavigationBarActions.CalendarNavigationBarSwipe) {
    const { currentCalendarViewMode, selectedDate } = getState();
    return dispatch(
      new NavigationBarActions.SetSelectedDate(onSwipe(currentCalendarViewMode, swipeDirection, selectedDate)),
    );
  }

  /** At midnight, selects the new day if the old day was selected. */
  private selectNewDayAtMidnight({ getState, dispatch }: Context, yesterday: string) {
    const wasTodaySelected = getState().selectedDate.toDate().toDateString() === yesterday;
    if (wasTodaySelected) dispatch(new NavigationBarActions.SetSelectedDate(dayjs()));
  }
}
