import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Actions, type StateContext, Store, ofActionDispatched } from '@ngxs/store';
import { forkJoin, switchMap, takeUntil } from 'rxjs';
import type { CalendarEventAttendance } from './calendar-event-attendance';
import { CalendarEventApiService } from './calendar-event-api.service';
import {
  ChangeSelectedCalendarEvent,
  ClearTargetEvent,
  GetCalendarEvent,
  type OpenEventDetailsPage,
  ProcessCalendarEvents,
} from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { removeEvent } from './held-rows';
import { findSeries, toListItem } from '../all-day-shift';
import * as CalendarEventActions from '../open-event/calendar-event.actions';
import { CALENDAR_EVENT_STATE } from '../open-event/calendar-event.token';
import { Failures } from '~/core/api/failures';
import type { Assign } from '~/core/models/assign';
import { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { isNoticeOf } from '~/notifications/notification-place';
import { DismissNotificationsByRouteParam } from '~/notifications/notifications.actions';
import { NotificationsByFeatureSelectors } from '~/notifications/notifications-by-feature.selectors';

type Context = StateContext<CalendarEventsStateModel>;

/** Loads one event with its people. Nothing of the one before shows with it. */
@Injectable({ providedIn: 'root' })
export class EventOpening {
  private readonly actions$ = inject(Actions);
  private readonly api = inject(CalendarEventApiService);
  private readonly failures = inject(Failures);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);

  load(context: Context, { event }: GetCalendarEvent) {
    const { dispatch, patchState } = context;
    if (!event?.id) {
      patchState({ isLoading: false });
      return dispatch(new CalendarEventActions.ClearCalendarEvent());
    }
    const id = event.id;
    const openId = this.store.selectSnapshot(CALENDAR_EVENT_STATE).calendarEvent?.id;
    if (openId !== id) dispatch(withPeople(null, []));
    return forkJoin([this.api.get(id), this.api.getAssigned(id), this.api.getAttendingPeople(id)]).pipe(
      this.failures.say(),
      takeUntil(this.actions$.pipe(ofActionDispatched(ClearTargetEvent))),
      switchMap(([reply, assign, persons]) => {
        if (!reply?.id) return this.forget(context, id);
        return dispatch([
          new CalendarEventActions.SetCalendarEvent(toListItem(reply, findSeries(reply, context.getState().events))),
          ...withPeople(assign, persons),
          new ChangeSelectedCalendarEvent(new CalendarEventOccurrence(event)),
        ]);
      }),
    );
  }

  /** The list that asks for them shows a failure by itself. */
  loadPeople({ dispatch }: Context, eventId: number) {
    return forkJoin([this.api.getAssigned(eventId), this.api.getAttendingPeople(eventId)]).pipe(
      takeUntil(this.actions$.pipe(ofActionDispatched(ClearTargetEvent))),
      switchMap(([assign, persons]) => dispatch(withPeople(assign, persons))),
    );
  }

  openPage({ dispatch }: Context, { id, startTime }: OpenEventDetailsPage) {
    if (!id || typeof id !== 'number') return;
    return dispatch([
      new CalendarEventActions.SetStartTime(startTime),
      new CalendarEventActions.GetItineraryEvents(id),
      new GetCalendarEvent({ id }),
      ...(this.hasNotice(id, startTime) ? [new DismissNotificationsByRouteParam(id)] : []),
    ]);
  }

  private forget({ getState, patchState, dispatch }: Context, id: number) {
    patchState({ events: removeEvent(getState().events, id) });
    return dispatch([
      new CalendarEventActions.ClearCalendarEvent(),
      new ShowErrorToastr(this.translate.instant('TOASTR_NOTIFICATION.EVENT_NOT_EXISTS')),
      new ProcessCalendarEvents(null),
    ]);
  }

  private hasNotice(id: number, startTime: number) {
    return isNoticeOf(this.store.selectSnapshot(NotificationsByFeatureSelectors.notifications).get(id), startTime);
  }
}

function withPeople(assign: Assign | null, persons: CalendarEventAttendance[] | null) {
  return [
    new CalendarEventActions.SetAssignedUsers(assign),
    new CalendarEventActions.GetCalendarEventAssign(persons ?? []),
  ];
}
