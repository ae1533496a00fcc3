import { Injectable, inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import { switchMap } from 'rxjs';
import type { CalendarEventAttendance } from './calendar-event-attendance';
import { CalendarEventApiService } from './calendar-event-api.service';
import { LoadCalendarEventAssignedUsers, UpdateEventAttending } from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { CalendarPeriodService } from './calendar-period.service';
import { EVENT_DETAILS_LAYOUT_STATE } from '../details/calendar-event-details-layout.token';
import { UpdateCalendarEventAssign } from '../open-event/calendar-event.actions';
import { CALENDAR_EVENT_STATE } from '../open-event/calendar-event.token';
import { Failures } from '~/core/api/failures';
import { AttendingStatus } from '~/core/enums/calendar';
import { HaveChangesState } from '~/core/layout/have-changes.state';

type Context = StateContext<CalendarEventsStateModel>;

/** Sends whether the person comes, and counts them once. */
@Injectable({ providedIn: 'root' })
export class EventAnswers {
  private readonly api = inject(CalendarEventApiService);
  private readonly failures = inject(Failures);
  private readonly periods = inject(CalendarPeriodService);
  private readonly store = inject(Store);

  send(context: Context, model: CalendarEventAttendance) {
    const { calendarEventId: id, attendingStatus } = model;
    const before = this.find(context, id);
    const [was, is] = [before?.attendingStatus, attendingStatus].map(status => status === AttendingStatus.Accepted);
    const ownCount = (before?.attendingCount ?? model.attendingCount) + Number(is) - Number(was);
    return this.api.updateAttendance(model).pipe(
      this.failures.say(),
      switchMap(() => {
        // The hub may have told the new count by now.
        const count = this.find(context, id)?.attendingCount ?? ownCount;
        const attendingCount = count === before?.attendingCount ? ownCount : count;
        return context.dispatch([
          new UpdateEventAttending({ id, attendingStatus, attendingCount }),
          new UpdateCalendarEventAssign({ ...model, attendingCount }),
          // Whoever answers for the first time is not among the listed people yet.
          ...(this.findOpen(id) ? [new LoadCalendarEventAssignedUsers(id)] : []),
        ]);
      }),
    );
  }

  /** Whoever looks at the event sees who has answered, not only how many. An editor may hold other people by now. */
  showOthers({ getState, dispatch }: Context, eventId: number) {
    const shownId = this.periods.isCalendar()
      ? getState().selectedCalendarEvent?.id
      : this.store.selectSnapshot(EVENT_DETAILS_LAYOUT_STATE).eventId;
    if (shownId !== eventId || this.store.selectSnapshot(HaveChangesState.isEditComponent)) return;
    return dispatch(new LoadCalendarEventAssignedUsers(eventId));
  }

  private find({ getState }: Context, eventId: number) {
    return getState().events.find(({ id }) => id === eventId) ?? this.findOpen(eventId);
  }

  /** Its period may not be held. */
  private findOpen(eventId: number) {
    const { calendarEvent } = this.store.selectSnapshot(CALENDAR_EVENT_STATE);
    return calendarEvent?.id === eventId ? calendarEvent : undefined;
  }
}
