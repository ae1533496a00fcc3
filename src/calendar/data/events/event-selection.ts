import { Injectable, inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import { CalendarEventMapper } from './calendar-event.mapper';
import {
  CalendarCloseEventDetailsSidenav,
  ChangeSelectedCalendarEvent,
  ClearTargetEvent,
} from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { CalendarPeriodService } from './calendar-period.service';
import { findAgain } from './find-again';
import { CalendarSyncSelectors } from '../calendars/calendar-sync.selectors';
import {
  ClearEventDetails,
  LoadDefaultEventDate,
  SetEventDetailsData,
} from '../details/calendar-event-details.actions';
import { EVENT_DETAILS_LAYOUT_STATE } from '../details/calendar-event-details-layout.token';
import { isRemoval } from '../event-overrides';
import { ClearCalendarEvent, UpdateCalendarEventOnly } from '../open-event/calendar-event.actions';
import { CalendarType } from '~/core/enums/calendar';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import type { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

type Context = StateContext<CalendarEventsStateModel>;

/** Keeps the screens of one event on its date when the events change. */
@Injectable({ providedIn: 'root' })
export class EventSelection {
  private readonly store = inject(Store);
  private readonly periods = inject(CalendarPeriodService);

  /** `changed` is what has just been changed, if anything. Whoever is editing is left alone. */
  follow(context: Context, changed: CalendarEvent | null) {
    if (this.store.selectSnapshot(HaveChangesState.isEditComponent)) return;
    return this.periods.isCalendar() ? this.followPanel(context) : this.followSheet(context, changed);
  }

  /** After a deletion: the sheet of a key event goes with its date. */
  closeSheetWhenGone({ getState, dispatch }: Context) {
    const date = this.dateOfSheet();
    return date && !findAgain(getState().eventsExt, date) ? dispatch(new ClearEventDetails()) : undefined;
  }

  /** The panel's event may be an imported one, whose calendar has just sent these. */
  followImported({ getState, dispatch }: Context, events: CalendarEventOccurrence[]) {
    const selected = getState().selectedCalendarEvent;
    if (!selected?.remoteId || this.store.selectSnapshot(HaveChangesState.isEditComponent)) return;
    const { remoteId, startTime } = selected;
    const same = events.filter(
      event =>
        event.remoteId === remoteId || (event.recurrenceRemoteId === remoteId && event.originalStartTime === startTime),
    );
    const found = same.find(event => [event.startTime, event.originalStartTime].includes(startTime)) ?? same[0];
    if (!found) return;
    if (isRemoval(found)) return dispatch([new ClearCalendarEvent(), new CalendarCloseEventDetailsSidenav()]);
    const event = CalendarEventMapper.calendarListToEventModel(found);
    return dispatch([new UpdateCalendarEventOnly(event), new ChangeSelectedCalendarEvent(found)]);
  }

  private followPanel({ getState, dispatch }: Context) {
    const { selectedCalendarEvent: selected, eventsExt } = getState();
    if (!selected?.id || !selected.startTime || !this.isOwn(selected)) return;
    const found = findAgain(eventsExt, selected);
    if (found) {
      const event = CalendarEventMapper.calendarListToEventModel(found);
      return dispatch([new UpdateCalendarEventOnly(event), new ChangeSelectedCalendarEvent(found)]);
    }
    return dispatch([new ClearCalendarEvent(), new CalendarCloseEventDetailsSidenav(), new ClearTargetEvent()]);
  }

  private followSheet({ getState, dispatch }: Context, changed: CalendarEvent | null) {
    const date = this.dateOfSheet();
    if (!date || !changed || ![changed.id, changed.recurrenceEventId].includes(date.id)) return;
    const found = findAgain(getState().eventsExt, date);
    return found && dispatch([new SetEventDetailsData(found.id, found.startTime), new LoadDefaultEventDate()]);
  }

  private dateOfSheet() {
    const { eventId, eventStartTime } = this.store.selectSnapshot(EVENT_DETAILS_LAYOUT_STATE);
    return eventId && eventStartTime ? { id: eventId, startTime: eventStartTime } : null;
  }

  /** Imported events have slices of their own, which follow them. */
  private isOwn({ calendarId }: CalendarEventOccurrence) {
    const calendar = this.store.selectSnapshot(CalendarSyncSelectors.allCalendars).find(({ id }) => id === calendarId);
    return calendar?.calendarType === CalendarType.System;
  }
}
