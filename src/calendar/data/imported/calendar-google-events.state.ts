import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, State, type StateContext, Store } from '@ngxs/store';
import { skip, switchMap } from 'rxjs';
import * as Google from './calendar-google-event.actions';
import { ImportedEvents } from './imported-events';
import { type CalendarGoogleEventsStateModel, GOOGLE_EVENTS_STATE } from './imported-events.token';
import { ofOtherCalendars, recolour, removeRemote, replaceRemote } from './remote-rows';
import { isRemoval } from '../event-overrides';
import { CalendarEventApiService } from '../events/calendar-event-api.service';
import { CalendarEventListOperators } from '../events/calendar-event-list-operators';
import { CalendarEventMapper } from '../events/calendar-event.mapper';
import {
  OnRemoteEventClick,
  RemoveEventsInCalendars,
  UpdateCalendarEventsFromCalendar,
  UpdateSelectedRemoteEvent,
} from '../events/calendar-events.actions';
import { CalendarPeriodService } from '../events/calendar-period.service';
import { type ChangeOfRows, HeldPeriods } from '../events/held-periods';
import { isEventsAlreadyLoaded } from '../events/loaded-date-range';
import { ChangeNavigationBarMode, SetSelectedDate } from '../navigation/calendar-navigation-bar.actions';
import { PeriodRequest } from '../period-request';
import { CalendarEventType, CalendarType, EventOverrideStatus } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';
import { askForTeam } from '~/core/session/ask-for-team';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';
import { TimeZoneSelectors } from '~/core/session/time-zone.selectors';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import * as HubActions from '~/hub/hub.actions';

type Context = StateContext<CalendarGoogleEventsStateModel>;

const eventTypes = [CalendarEventType.Private];

@State<CalendarGoogleEventsStateModel>({
  name: GOOGLE_EVENTS_STATE,
  defaults: { googleEvents: [], googleEventsExt: [], loadedDateRange: null, status: 'loaded' },
})
@Injectable()
export class CalendarGoogleEventsState implements NgxsOnInit {
  private readonly api = inject(CalendarEventApiService);
  private readonly imported = inject(ImportedEvents);
  private readonly periods = inject(CalendarPeriodService);
  private readonly store = inject(Store);

  private readonly held = new HeldPeriods();
  private readonly request = new PeriodRequest();

  /** The rules of imported series name no zone: their hours are right once the zones are there. */
  ngxsOnInit({ dispatch }: Context) {
    const zones = this.store.select(TimeZoneSelectors.timeZones).pipe(skip(1));
    zones.subscribe(() => dispatch(new Google.ProcessCalendarGoogleEvents()));
  }

  @Action(Google.GetListGoogleEvents)
  load({ getState, patchState, dispatch }: Context) {
    const period = this.periods.getFilterTime();
    const shown = dispatch(new Google.ProcessCalendarGoogleEvents());
    const running = this.request.find(period);
    if (running) return running;
    this.request.want(period);
    const isHeld = isEventsAlreadyLoaded(period, getState().loadedDateRange);
    patchState({ status: isHeld ? 'loaded' : 'loading' });
    if (isHeld) return shown;

    const reply = askForTeam(this.store, () => this.api.searchGoogleEvents({ ...period, eventTypes })).pipe(
      this.held.takeIn(period, () => {
        const { googleEvents: rows, loadedDateRange } = getState();
        return { rows, loadedDateRange };
      }),
      switchMap(({ rows: googleEvents, loadedDateRange }) => {
        patchState({ googleEvents, loadedDateRange });
        return dispatch(new Google.ProcessCalendarGoogleEvents());
      }),
    );
    return this.request.send(reply, hasFailed => patchState({ status: hasFailed ? 'failed' : 'loaded' }));
  }

  @Action([ChangeNavigationBarMode, SetSelectedDate])
  loadPeriod({ dispatch }: Context) {
    return this.periods.isCalendar() ? dispatch(new Google.GetListGoogleEvents()) : undefined;
  }

  @Action(Google.ResetAndGetGoogleEventsList)
  renew({ patchState, dispatch }: Context) {
    this.request.forget();
    patchState(this.held.renew());
    return dispatch(new Google.GetListGoogleEvents());
  }

  @Action(HubActions.HubSetStatus)
  renewAfterGap(context: Context, { payload }: HubActions.HubSetStatus) {
    if (payload === HubConnectionStatus.Connected) this.renewIfAwaited(context);
  }

  @Action([HubActions.HubSetProgram, SetCurrentTeamForUser])
  renewIfAwaited({ patchState, dispatch }: Context) {
    const isAwaited = this.held.isLoading || this.periods.isOpen();
    this.request.forget();
    patchState(this.held.renew());
    if (isAwaited) dispatch(new Google.GetListGoogleEvents());
  }

  /** The whole list is worked out anew, so that each date keeps a number of its own. */
  @Action(Google.ProcessCalendarGoogleEvents)
  show({ getState, patchState, dispatch }: Context) {
    const { googleEvents } = getState();
    const googleEventsExt = this.periods.extractEvents(googleEvents);
    patchState({ googleEventsExt });
    const removals = googleEvents.filter(isRemoval).map(CalendarEventMapper.calendarListToListExtModel);
    return dispatch(new UpdateSelectedRemoteEvent([...removals, ...googleEventsExt]));
  }

  @Action(OnRemoteEventClick)
  openClicked({ dispatch }: Context, { event }: OnRemoteEventClick) {
    const isGoogle = this.imported.isOfType(CalendarType.Google, event.calendarId);
    return isGoogle ? dispatch(new Google.GetGoogleEvent(event.calendarId!, event)) : undefined;
  }

  @Action(Google.GetGoogleEvent, { cancelUncompleted: true })
  open(context: Context, action: Google.GetGoogleEvent) {
    return this.imported.open(
      action,
      (...place) => this.api.getGoogleEvent(...place),
      remoteId => this.change(context, rows => removeRemote(rows, [remoteId])),
    );
  }

  @Action(Google.CreateGoogleCalendarEvent)
  create(_: Context, { payload }: Google.CreateGoogleCalendarEvent) {
    return this.imported.create(this.api.createGoogleEvent(payload));
  }

  @Action(Google.UpdateGoogleCalendarEvent)
  update(_: Context, { payload, originalStartTime }: Google.UpdateGoogleCalendarEvent) {
    return this.imported.update(this.api.updateGoogleEvent(payload), payload, originalStartTime);
  }

  @Action(Google.UpdateOccurrenceGoogleEvent)
  updateDate(_: Context, { payload }: Google.UpdateOccurrenceGoogleEvent) {
    return this.imported.updateDate(this.api.updateOccurrenceGoogleEvent(payload));
  }

  @Action(Google.UpdateThisAndFollowingOccurrenceGoogleCalendarEvent)
  updateFromCurrent(_: Context, { googleEvent }: Google.UpdateThisAndFollowingOccurrenceGoogleCalendarEvent) {
    return this.imported.updateFromCurrent(this.api.updateThisAndFollowingGoogleEvent(googleEvent));
  }

  @Action(Google.DeleteGoogleCalendarEvent)
  delete(_: Context, { calendarId, eventId }: Google.DeleteGoogleCalendarEvent) {
    return this.imported.delete(this.api.deleteGoogleEvent(calendarId, eventId));
  }

  @Action(Google.DeleteOccurrenceGoogleCalendarEvent)
  deleteDate(_: Context, { googleEvent }: Google.DeleteOccurrenceGoogleCalendarEvent) {
    const removal = new CalendarEvent({ ...googleEvent, eventOverrideStatus: EventOverrideStatus.Remove });
    return this.imported.delete(this.api.updateOccurrenceGoogleEvent(removal));
  }

  @Action(Google.DeleteThisAndFollowingOccurrenceGoogleCalendarEvent)
  deleteFromCurrent(_: Context, { googleEvent }: Google.DeleteThisAndFollowingOccurrenceGoogleCalendarEvent) {
    return this.imported.delete(this.api.deleteThisAndFollowingGoogleEvent(googleEvent));
  }

  @Action(UpdateCalendarEventsFromCalendar)
  followCalendar(context: Context, { calendarId, newColor }: UpdateCalendarEventsFromCalendar) {
    return newColor ? this.change(context, rows => recolour(rows, calendarId, newColor)) : undefined;
  }

  @Action(RemoveEventsInCalendars)
  removeCalendars(context: Context, { calendarIds }: RemoveEventsInCalendars) {
    return this.change(context, rows => ofOtherCalendars(rows, calendarIds));
  }

  /** Events, and changed or removed dates of series. */
  @Action([
    HubActions.HubCreateGoogleEventSync,
    HubActions.HubUpdateGoogleEventSync,
    HubActions.HubUpdateOrDeleteOccurrenceGoogleEventSync,
  ])
  take(context: Context, { payload }: HubActions.HubCreateGoogleEventSync) {
    const items = payload.map(CalendarEventMapper.calendarEventToListModel);
    const pushed = CalendarEventListOperators.fromServerRows(items, context.getState().googleEvents);
    return this.change(context, rows => replaceRemote(rows, pushed));
  }

  @Action(HubActions.HubDeleteGoogleEventSync)
  takeDeleted(context: Context, { payload }: HubActions.HubDeleteGoogleEventSync) {
    const remoteIds = payload.map(({ remoteId }) => remoteId);
    return this.change(context, rows => removeRemote(rows, remoteIds));
  }

  private change({ getState, patchState, dispatch }: Context, change: ChangeOfRows) {
    patchState({ googleEvents: this.held.change(getState().googleEvents, change) });
    return dispatch(new Google.ProcessCalendarGoogleEvents());
  }
}
