import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext, Store } from '@ngxs/store';
import { switchMap, tap } from 'rxjs';
import * as Outlook from './calendar-outlook-event.actions';
import { ImportedEvents } from './imported-events';
import { type CalendarOutlookEventsStateModel, OUTLOOK_EVENTS_STATE } from './imported-events.token';
import { ofOtherCalendars, recolour, removeRemote, replaceRemote } from './remote-rows';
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
import { type LoadedDateRange, isSamePeriod } from '../events/loaded-date-range';
import { ChangeNavigationBarMode, SetSelectedDate } from '../navigation/calendar-navigation-bar.actions';
import { CalendarEventType, CalendarType } from '~/core/enums/calendar';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import { askForTeam } from '~/core/session/ask-for-team';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import * as HubActions from '~/hub/hub.actions';

type Context = StateContext<CalendarOutlookEventsStateModel>;

const eventTypes = [CalendarEventType.Private];

/** The server works out the dates of Outlook's series: the slice holds those of one period. */
@State<CalendarOutlookEventsStateModel>({
  name: OUTLOOK_EVENTS_STATE,
  defaults: { outlookEventsExt: [], status: 'loaded' },
})
@Injectable()
export class CalendarOutlookEventsState {
  private readonly api = inject(CalendarEventApiService);
  private readonly imported = inject(ImportedEvents);
  private readonly periods = inject(CalendarPeriodService);
  private readonly store = inject(Store);

  private wanted?: LoadedDateRange;

  @Action(Outlook.GetListOutlookEvents, { cancelUncompleted: true })
  load(context: Context) {
    const period = (this.wanted = this.periods.getFilterTime());
    context.patchState({ status: 'loading' });
    return askForTeam(this.store, () => this.api.searchOutlookEvents({ ...period, eventTypes })).pipe(
      tap({
        next: () => context.patchState({ status: 'loaded' }),
        error: () => {
          this.wanted = undefined;
          context.patchState({ status: 'failed' });
        },
      }),
      switchMap(rows => this.hold(context, toOccurrences(rows ?? []))),
    );
  }

  @Action(ChangeNavigationBarMode)
  loadView({ dispatch }: Context) {
    return this.periods.isCalendar() ? dispatch(new Outlook.GetListOutlookEvents()) : undefined;
  }

  /** Another day of the same period needs nothing. */
  @Action(SetSelectedDate)
  loadPeriod(context: Context, { date }: SetSelectedDate) {
    const isWanted = !!this.wanted && isSamePeriod(this.periods.getFilterTime(date), this.wanted);
    return isWanted ? undefined : this.loadView(context);
  }

  @Action(HubActions.HubSetStatus)
  renewAfterGap({ dispatch }: Context, { payload }: HubActions.HubSetStatus) {
    if (payload === HubConnectionStatus.Connected && this.periods.isOpen()) {
      dispatch(new Outlook.GetListOutlookEvents());
    }
  }

  @Action(OnRemoteEventClick)
  openClicked({ dispatch }: Context, { event }: OnRemoteEventClick) {
    const isOutlook = this.imported.isOfType(CalendarType.Microsoft, event.calendarId);
    return isOutlook ? dispatch(new Outlook.GetOutlookEventDetails(event.calendarId!, event)) : undefined;
  }

  @Action(Outlook.GetOutlookEvent, { cancelUncompleted: true })
  open(context: Context, action: Outlook.GetOutlookEvent) {
    return this.imported.open(
      action,
      (...place) => this.api.getOutlookEvent(...place),
      remoteId => this.remove(context, [remoteId]),
    );
  }

  @Action(Outlook.GetOutlookEventDetails, { cancelUncompleted: true })
  openDetails(context: Context, action: Outlook.GetOutlookEventDetails) {
    return this.imported.open(
      action,
      (...place) => this.api.getOutlookEventDetails(...place),
      remoteId => this.remove(context, [remoteId]),
    );
  }

  @Action(Outlook.CreateOutlookCalendarEvent)
  create(_: Context, { payload }: Outlook.CreateOutlookCalendarEvent) {
    return this.imported.create(this.api.createOutlookEvent(payload));
  }

  @Action(Outlook.UpdateOutlookCalendarEvent)
  update(_: Context, { payload, originalStartTime }: Outlook.UpdateOutlookCalendarEvent) {
    return this.imported.update(this.api.updateOutlookEvent(payload), payload, originalStartTime);
  }

  @Action(Outlook.UpdateThisAndFollowingOccurrenceOutlookCalendarEvent)
  updateFromCurrent(_: Context, { outlookEvent }: Outlook.UpdateThisAndFollowingOccurrenceOutlookCalendarEvent) {
    return this.imported.updateFromCurrent(this.api.updateThisAndFollowingOutlookEvent(outlookEvent));
  }

  @Action(Outlook.DeleteOutlookCalendarEvent)
  delete(_: Context, { calendarId, eventId }: Outlook.DeleteOutlookCalendarEvent) {
    return this.imported.delete(this.api.deleteOutlookEvent(calendarId, eventId));
  }

  @Action(Outlook.DeleteOccurrenceOutlookCalendarEvent)
  deleteDate(_: Context, { outlookEvent }: Outlook.DeleteOccurrenceOutlookCalendarEvent) {
    return this.imported.delete(this.api.updateOccurrenceOutlookEvent(outlookEvent));
  }

  @Action(Outlook.DeleteThisAndFollowingOccurrenceOutlookCalendarEvent)
  deleteFromCurrent(_: Context, { outlookEvent }: Outlook.DeleteThisAndFollowingOccurrenceOutlookCalendarEvent) {
    return this.imported.delete(this.api.deleteThisAndFollowingOutlookEvent(outlookEvent));
  }

  /** A reply that was on its way would bring the old colour back. */
  @Action(UpdateCalendarEventsFromCalendar)
  followCalendar(context: Context, { calendarId, newColor }: UpdateCalendarEventsFromCalendar) {
    if (!newColor || !this.imported.isOfType(CalendarType.Microsoft, calendarId)) return;
    const { outlookEventsExt } = context.getState();
    context.patchState({ outlookEventsExt: recolour(outlookEventsExt, calendarId, newColor) });
    this.loadView(context);
  }

  @Action(RemoveEventsInCalendars)
  removeCalendars({ getState, patchState }: Context, { calendarIds }: RemoveEventsInCalendars) {
    patchState({ outlookEventsExt: ofOtherCalendars(getState().outlookEventsExt, calendarIds) });
  }

  @Action(HubActions.HubCreateOutlookEventSync)
  takeCreated(context: Context, { payload }: HubActions.HubCreateOutlookEventSync) {
    const created = this.periods.extractEvents(CalendarEventListOperators.fromServerRows(payload));
    const merge = CalendarEventListOperators.mergeByRemoteIdAndStart(created);
    return this.hold(context, merge(context.getState().outlookEventsExt));
  }

  @Action(HubActions.HubUpdateOutlookEventSync)
  takeUpdated(context: Context, { payload }: HubActions.HubUpdateOutlookEventSync) {
    return this.hold(context, replaceRemote(context.getState().outlookEventsExt, toOccurrences(payload)));
  }

  @Action(HubActions.HubDeleteOutlookEventSync)
  takeDeleted(context: Context, { payload }: HubActions.HubDeleteOutlookEventSync) {
    this.remove(
      context,
      payload.map(({ remoteId }) => remoteId),
    );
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
