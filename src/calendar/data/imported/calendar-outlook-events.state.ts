import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext, Store } from '@ngxs/store';
import { switchMap } from 'rxjs';
import * as OutlookEventActions from './calendar-outlook-event.actions';
import { ImportedEvents } from './imported-events';
import { type CalendarOutlookEventsStateModel, OUTLOOK_EVENTS_STATE } from './imported-events.token';
import { ofOtherCalendars, recolour, removeRemote, remoteIdOf } from './remote-rows';
import { setNewEventIndex } from '../event-occurrences';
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
import { ChangeNavigationBarMode, SetSelectedDate } from '../navigation/calendar-navigation-bar.actions';
import { CalendarEventType, CalendarType } from '~/core/enums/calendar';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import { askForTeam } from '~/core/session/ask-for-team';
import * as HubActions from '~/hub/hub.actions';

type Context = StateContext<CalendarOutlookEventsStateModel>;

/** The server works out the dates of Outlook's series: the slice holds those of one period. */
@State<CalendarOutlookEventsStateModel>({ name: OUTLOOK_EVENTS_STATE, defaults: { outlookEventsExt: [] } })
@Injectable()
export class CalendarOutlookEventsState {
  private readonly api = inject(CalendarEventApiService);
  private readonly imported = inject(ImportedEvents);
  private readonly periods = inject(CalendarPeriodService);
  private readonly store = inject(Store);

  @Action(OutlookEventActions.GetListOutlookEvents, { cancelUncompleted: true })
  load(context: Context) {
    const filter = { ...this.periods.getFilterTime(), eventTypes: [CalendarEventType.Private] };
    return askForTeam(this.store, () => this.api.searchOutlookEvents(filter)).pipe(
      switchMap(rows => this.hold(context, toOccurrences(rows ?? []))),
    );
  }

  @Action([ChangeNavigationBarMode, SetSelectedDate])
  loadPeriod({ dispatch }: Context) {
    return this.periods.isCalendar() ? dispatch(new OutlookEventActions.GetListOutlookEvents()) : undefined;
  }

  @Action(OutlookEventActions.GetOutlookEvent, { cancelUncompleted: true })
  open(context: Context, action: OutlookEventActions.GetOutlookEvent) {
    const { remoteId, recurrenceRemoteId } = action.payload;
    if (!remoteId) return this.imported.openNone();
    const request = this.api.getOutlookEvent(action.calendarId, remoteId, recurrenceRemoteId);
    return this.imported.open(request, action, () => this.remove(context, [remoteId]));
  }

  @Action(OutlookEventActions.GetOutlookEventDetails, { cancelUncompleted: true })
  openDetails(context: Context, action: OutlookEventActions.GetOutlookEventDetails) {
    const { remoteId, recurrenceRemoteId } = action.payload;
    if (!remoteId) return this.imported.openNone();
    const request = this.api.getOutlookEventDetails(action.calendarId, remoteId, recurrenceRemoteId);
    return this.imported.open(request, action, () => this.remove(context, [remoteId]));
  }

  @Action(OnRemoteEventClick)
  openClicked({ dispatch }: Context, { event }: OnRemoteEventClick) {
    const isOutlook = this.imported.isOfType(CalendarType.Microsoft, event.calendarId);
    return isOutlook ? dispatch(new OutlookEventActions.GetOutlookEventDetails(event.calendarId!, event)) : undefined;
  }

  @Action(OutlookEventActions.CreateOutlookCalendarEvent)
  create(_: Context, { payload }: OutlookEventActions.CreateOutlookCalendarEvent) {
    return this.imported.create(this.api.createOutlookEvent(payload));
  }

  @Action(OutlookEventActions.UpdateOutlookCalendarEvent)
  update(_: Context, { payload, originalStartTime }: OutlookEventActions.UpdateOutlookCalendarEvent) {
    return this.imported.update(this.api.updateOutlookEvent(payload), payload, originalStartTime);
  }

  @Action(OutlookEventActions.UpdateThisAndFollowingOccurrenceOutlookCalendarEvent)
  updateFromCurrent(
    _: Context,
    { outlookEvent }: OutlookEventActions.UpdateThisAndFollowingOccurrenceOutlookCalendarEvent,
  ) {
    return this.imported.updateFromCurrent(this.api.updateThisAndFollowingOutlookEvent(outlookEvent));
  }

  @Action(OutlookEventActions.DeleteOutlookCalendarEvent)
  delete(_: Context, { calendarId, eventId }: OutlookEventActions.DeleteOutlookCalendarEvent) {
    return this.imported.delete(this.api.deleteOutlookEvent(calendarId, eventId));
  }

  @Action(OutlookEventActions.DeleteOccurrenceOutlookCalendarEvent)
  deleteDate(_: Context, { outlookEvent }: OutlookEventActions.DeleteOccurrenceOutlookCalendarEvent) {
    return this.imported.delete(this.api.updateOccurrenceOutlookEvent(outlookEvent));
  }

  @Action(OutlookEventActions.DeleteThisAndFollowingOccurrenceOutlookCalendarEvent)
  deleteFromCurrent(
    _: Context,
    { outlookEvent }: OutlookEventActions.DeleteThisAndFollowingOccurrenceOutlookCalendarEvent,
  ) {
    return this.imported.delete(this.api.deleteThisAndFollowingOutlookEvent(outlookEvent));
  }

  @Action(UpdateCalendarEventsFromCalendar)
  followCalendar({ getState, patchState }: Context, { calendarId, newColor }: UpdateCalendarEventsFromCalendar) {
    if (newColor) patchState({ outlookEventsExt: recolour(getState().outlookEventsExt, calendarId, newColor) });
  }

  @Action(RemoveEventsInCalendars)
  removeCalendars({ getState, patchState }: Context, { calendarIds }: RemoveEventsInCalendars) {
    patchState({ outlookEventsExt: ofOtherCalendars(getState().outlookEventsExt, calendarIds) });
  }

  @Action(HubActions.HubCreateOutlookEventSync)
  takeCreated(context: Context, { payload }: HubActions.HubCreateOutlookEventSync) {
    const items = CalendarEventListOperators.fromServerRows(payload);
    const created = this.periods.extractEvents(items);
    return this.hold(
      context,
      CalendarEventListOperators.mergeByRemoteIdAndStart(created)(context.getState().outlookEventsExt),
    );
  }

  /** An update brings all dates of its series. */
  @Action(HubActions.HubUpdateOutlookEventSync)
  takeUpdated(context: Context, { payload }: HubActions.HubUpdateOutlookEventSync) {
    const ids = payload.filter(({ recurrenceRemoteId }) => !recurrenceRemoteId).map(remoteIdOf);
    return this.hold(context, [...removeRemote(context.getState().outlookEventsExt, ids), ...toOccurrences(payload)]);
  }

  @Action(HubActions.HubDeleteOutlookEventSync)
  takeDeleted(context: Context, { payload }: HubActions.HubDeleteOutlookEventSync) {
    this.remove(context, payload.map(remoteIdOf));
  }

  private remove({ getState, patchState }: Context, remoteIds: (string | undefined)[]) {
    patchState({ outlookEventsExt: removeRemote(getState().outlookEventsExt, remoteIds) });
  }

  /** Each date on the screen has a number of its own. */
  private hold({ patchState, dispatch }: Context, occurrences: CalendarEventOccurrence[]) {
    const outlookEventsExt = setNewEventIndex(occurrences.map(CalendarEventMapper.calendarListToListExtModel));
    patchState({ outlookEventsExt });
    return dispatch(new UpdateSelectedRemoteEvent(outlookEventsExt));
  }
}

function toOccurrences(rows: CalendarEventItem[]) {
  return CalendarEventListOperators.fromServerRows(rows).map(CalendarEventMapper.calendarListToListExtModel);
}
