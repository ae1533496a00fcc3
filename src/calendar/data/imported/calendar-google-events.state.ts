import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext, Store } from '@ngxs/store';
import { EMPTY, switchMap } from 'rxjs';
import * as GoogleEventActions from './calendar-google-event.actions';
import { ImportedEvents } from './imported-events';
import { type CalendarGoogleEventsStateModel, GOOGLE_EVENTS_STATE } from './imported-events.token';
import { ofOtherCalendars, recolour, removeRemote, remoteIdOf } from './remote-rows';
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
import { HeldPeriods } from '../events/held-periods';
import { isEventsAlreadyLoaded } from '../events/loaded-date-range';
import { ChangeNavigationBarMode, SetSelectedDate } from '../navigation/calendar-navigation-bar.actions';
import { CalendarEventType, CalendarType, EventOverrideStatus } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import { FeatureKind } from '~/core/enums/features';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { askForTeam } from '~/core/session/ask-for-team';
import * as HubActions from '~/hub/hub.actions';

type Context = StateContext<CalendarGoogleEventsStateModel>;

const toRow = CalendarEventMapper.calendarEventToListModel;
const toOccurrence = CalendarEventMapper.calendarListToListExtModel;

@State<CalendarGoogleEventsStateModel>({
  name: GOOGLE_EVENTS_STATE,
  defaults: { googleEvents: [], googleEventsExt: [], loadedDateRange: null },
})
@Injectable()
export class CalendarGoogleEventsState {
  private readonly api = inject(CalendarEventApiService);
  private readonly imported = inject(ImportedEvents);
  private readonly periods = inject(CalendarPeriodService);
  private readonly store = inject(Store);

  private readonly held = new HeldPeriods();

  @Action(GoogleEventActions.GetListGoogleEvents)
  load(context: Context) {
    const { getState, patchState, dispatch } = context;
    const period = this.periods.getFilterTime();
    const shown = dispatch(new GoogleEventActions.ProcessCalendarGoogleEvents());
    if (isEventsAlreadyLoaded(period, getState().loadedDateRange)) return shown;

    const takeIn = this.held.ask(period);
    const search = () => this.api.searchGoogleEvents({ ...period, eventTypes: [CalendarEventType.Private] });
    return askForTeam(this.store, search).pipe(
      switchMap(reply => {
        const { googleEvents, loadedDateRange } = getState();
        const taken = takeIn(reply, { rows: googleEvents, loadedDateRange });
        if (!taken) return EMPTY;
        patchState({ googleEvents: taken.rows, loadedDateRange: taken.loadedDateRange });
        return dispatch(new GoogleEventActions.ProcessCalendarGoogleEvents());
      }),
    );
  }

  @Action([ChangeNavigationBarMode, SetSelectedDate])
  loadPeriod({ dispatch }: Context) {
    return this.periods.isCalendar() ? dispatch(new GoogleEventActions.GetListGoogleEvents()) : undefined;
  }

  @Action(GoogleEventActions.ResetAndGetGoogleEventsList)
  renew({ patchState, dispatch }: Context) {
    patchState(this.held.renew());
    return dispatch(new GoogleEventActions.GetListGoogleEvents());
  }

  @Action(HubActions.HubSetStatus)
  renewAfterGap(context: Context, { payload }: HubActions.HubSetStatus) {
    return payload === HubConnectionStatus.Connected ? this.renewIfOpen(context) : undefined;
  }

  @Action([HubActions.HubSetProgram, SetCurrentTeamForUser])
  renewIfOpen(context: Context) {
    const isOpen = this.store.selectSnapshot(PrimaryMenuItemsSelectors.selectedFeature) === FeatureKind.Calendar;
    if (isOpen) return this.renew(context);
    context.patchState(this.held.renew());
    return;
  }

  @Action(GoogleEventActions.ProcessCalendarGoogleEvents)
  show({ getState, patchState, dispatch }: Context) {
    const googleEventsExt = this.periods.extractEvents(getState().googleEvents);
    patchState({ googleEventsExt });
    return dispatch(new UpdateSelectedRemoteEvent(googleEventsExt));
  }

  @Action(GoogleEventActions.GetGoogleEvent, { cancelUncompleted: true })
  open(context: Context, action: GoogleEventActions.GetGoogleEvent) {
    const { remoteId, recurrenceRemoteId } = action.payload;
    if (!remoteId) return this.imported.openNone();
    const request = this.api.getGoogleEvent(action.calendarId, remoteId, recurrenceRemoteId);
    return this.imported.open(request, action, () => this.remove(context, [remoteId]));
  }

  @Action(OnRemoteEventClick)
  openClicked({ dispatch }: Context, { event }: OnRemoteEventClick) {
    const isGoogle = this.imported.isOfType(CalendarType.Google, event.calendarId);
    return isGoogle ? dispatch(new GoogleEventActions.GetGoogleEvent(event.calendarId!, event)) : undefined;
  }

  @Action(GoogleEventActions.CreateGoogleCalendarEvent)
  create(_: Context, { payload }: GoogleEventActions.CreateGoogleCalendarEvent) {
    return this.imported.create(this.api.createGoogleEvent(payload));
  }

  @Action(GoogleEventActions.UpdateGoogleCalendarEvent)
  update(_: Context, { payload, originalStartTime }: GoogleEventActions.UpdateGoogleCalendarEvent) {
    return this.imported.update(this.api.updateGoogleEvent(payload), payload, originalStartTime);
  }

  @Action(GoogleEventActions.UpdateOccurrenceGoogleEvent)
  updateDate(_: Context, { payload }: GoogleEventActions.UpdateOccurrenceGoogleEvent) {
    return this.imported.updateDate(this.api.updateOccurrenceGoogleEvent(payload));
  }

  @Action(GoogleEventActions.UpdateThisAndFollowingOccurrenceGoogleCalendarEvent)
  updateFromCurrent(
    _: Context,
    { googleEvent }: GoogleEventActions.UpdateThisAndFollowingOccurrenceGoogleCalendarEvent,
  ) {
    return this.imported.updateFromCurrent(this.api.updateThisAndFollowingGoogleEvent(googleEvent));
  }

  @Action(GoogleEventActions.DeleteGoogleCalendarEvent)
  delete(_: Context, { calendarId, eventId }: GoogleEventActions.DeleteGoogleCalendarEvent) {
    return this.imported.delete(this.api.deleteGoogleEvent(calendarId, eventId));
  }

  @Action(GoogleEventActions.DeleteOccurrenceGoogleCalendarEvent)
  deleteDate(_: Context, { googleEvent }: GoogleEventActions.DeleteOccurrenceGoogleCalendarEvent) {
    const removal = new CalendarEvent({ ...googleEvent, eventOverrideStatus: EventOverrideStatus.Remove });
    return this.imported.delete(this.api.updateOccurrenceGoogleEvent(removal));
  }

  @Action(GoogleEventActions.DeleteThisAndFollowingOccurrenceGoogleCalendarEvent)
  deleteFromCurrent(
    _: Context,
    { googleEvent }: GoogleEventActions.DeleteThisAndFollowingOccurrenceGoogleCalendarEvent,
  ) {
    return this.imported.delete(this.api.deleteThisAndFollowingGoogleEvent(googleEvent));
  }

  @Action(UpdateCalendarEventsFromCalendar)
  followCalendar({ getState, patchState }: Context, { calendarId, newColor }: UpdateCalendarEventsFromCalendar) {
    if (!newColor) return;
    const { googleEvents, googleEventsExt } = getState();
    patchState({
      googleEvents: recolour(googleEvents, calendarId, newColor),
      googleEventsExt: recolour(googleEventsExt, calendarId, newColor),
    });
  }

  @Action(RemoveEventsInCalendars)
  removeCalendars({ getState, patchState }: Context, { calendarIds }: RemoveEventsInCalendars) {
    const { googleEvents, googleEventsExt } = getState();
    patchState({
      googleEvents: ofOtherCalendars(googleEvents, calendarIds),
      googleEventsExt: ofOtherCalendars(googleEventsExt, calendarIds),
    });
  }

  @Action([HubActions.HubCreateGoogleEventSync, HubActions.HubUpdateGoogleEventSync])
  takeEvents(context: Context, { payload }: HubActions.HubCreateGoogleEventSync) {
    return this.replace(context, payload, payload.map(remoteIdOf));
  }

  /** Changed and removed dates; their series stay. */
  @Action(HubActions.HubUpdateOrDeleteOccurrenceGoogleEventSync)
  takeDates(context: Context, { payload }: HubActions.HubUpdateOrDeleteOccurrenceGoogleEventSync) {
    const isPushed = (row: CalendarEventItem) =>
      payload.some(
        event =>
          event.remoteId === row.remoteId ||
          (event.recurrenceRemoteId === row.recurrenceRemoteId && event.originalStartTime === row.originalStartTime),
      );
    const { googleEvents } = context.getState();
    const dates = CalendarEventListOperators.fromServerRows(payload.map(toRow), googleEvents);
    context.patchState({ googleEvents: [...googleEvents.filter(row => !isPushed(row)), ...dates] });
    context.dispatch(new UpdateSelectedRemoteEvent(dates.filter(isRemoval).map(toOccurrence)));
    return context.dispatch(new GoogleEventActions.ProcessCalendarGoogleEvents());
  }

  @Action(HubActions.HubDeleteGoogleEventSync)
  takeDeleted(context: Context, { payload }: HubActions.HubDeleteGoogleEventSync) {
    return this.remove(context, payload.map(remoteIdOf));
  }

  private remove(context: Context, remoteIds: (string | undefined)[]) {
    return this.replace(context, [], remoteIds);
  }

  /** The whole list is worked out anew, so that each date keeps a number of its own. */
  private replace({ getState, patchState, dispatch }: Context, events: CalendarEvent[], ids: (string | undefined)[]) {
    const items = CalendarEventListOperators.fromServerRows(events.map(toRow));
    patchState({ googleEvents: [...removeRemote(getState().googleEvents, ids), ...items] });
    return dispatch(new GoogleEventActions.ProcessCalendarGoogleEvents());
  }
}
