import { Injectable, inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import { type MonoTypeOperatorFunction, tap } from 'rxjs';
import { CalendarEventMapper } from './calendar-event.mapper';
import {
  CalendarCloseEventDetailsSidenav,
  ChangeSelectedCalendarEvent,
  ClearTargetEvent,
} from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { CalendarPeriodService } from './calendar-period.service';
import { type EventDate, findAgain, findNearest } from './find-again';
import { CalendarSyncSelectors } from '../calendars/calendar-sync.selectors';
import {
  ClearEventDetails,
  LoadDefaultEventDate,
  SetEventDetailsData,
} from '../details/calendar-event-details.actions';
import { EVENT_DETAILS_LAYOUT_STATE } from '../details/calendar-event-details-layout.token';
import { isRemoval } from '../event-overrides';
import { ClearCalendarEvent, UpdateCalendarEventOnly } from '../open-event/calendar-event.actions';
import { CALENDAR_EVENT_STATE } from '../open-event/calendar-event.token';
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
    return this.periods.isCalendar() ? this.followPanel(context, changed) : this.followSheet(context, changed);
  }

  /** For a removal: the sheet of a key event goes with its date, unless something is being written in it. */
  closeSheetOnLoss<Value>(context: Context): MonoTypeOperatorFunction<Value> {
    const wasShown = !this.store.selectSnapshot(HaveChangesState.isEditComponent) && this.isSheetShown(context);
    return tap(() => {
      if (wasShown && !this.isSheetShown(context)) context.dispatch(new ClearEventDetails());
    });
  }

  /** The panel's event may be an imported one, whose calendar has just sent these. */
  followImported(context: Context, events: CalendarEventOccurrence[]) {
    const selected = context.getState().selectedCalendarEvent;
    if (!selected?.remoteId || this.store.selectSnapshot(HaveChangesState.isEditComponent)) return;
    const found = findAgain(events, selected);
    return found && (isRemoval(found) ? closePanel(context) : select(context, found));
  }

  private followPanel(context: Context, changed: CalendarEvent | null) {
    const { selectedCalendarEvent: selected, eventsExt } = context.getState();
    if (!selected?.id || !selected.startTime || !this.isOwn(selected)) return;
    const found = find(eventsExt, selected, changed);
    return found ? select(context, found) : closePanel(context);
  }

  private followSheet({ getState, dispatch }: Context, changed: CalendarEvent | null) {
    const date = this.dateOfSheet();
    if (!date || !changed || !(isOfEvent(date, changed) || this.isInSchedule(changed))) return;
    const found = find(getState().eventsExt, date, changed);
    return found && dispatch([new SetEventDetailsData(found.id, found.startTime), new LoadDefaultEventDate()]);
  }

  private isInSchedule({ id }: CalendarEvent) {
    return this.store.selectSnapshot(CALENDAR_EVENT_STATE).itineraryEvents.some(part => part.id === id);
  }

  private isSheetShown({ getState }: Context) {
    const date = this.dateOfSheet();
    return !!date && !!findAgain(getState().eventsExt, date);
  }

  private dateOfSheet() {
    const { eventId, eventStartTime } = this.store.selectSnapshot(EVENT_DETAILS_LAYOUT_STATE);
    return eventId && eventStartTime ? { id: eventId, startTime: eventStartTime } : null;
  }

  /** Imported events have slices of their own, which follow them. Whoever was only invited may have no calendar yet. */
  private isOwn({ calendarId }: CalendarEventOccurrence) {
    const calendar = this.store.selectSnapshot(CalendarSyncSelectors.allCalendars).find(({ id }) => id === calendarId);
    return !calendar || calendar.calendarType === CalendarType.System;
  }
}

function select({ dispatch }: Context, occurrence: CalendarEventOccurrence) {
  const event = CalendarEventMapper.calendarListToEventModel(occurrence);
  return dispatch([new UpdateCalendarEventOnly(event), new ChangeSelectedCalendarEvent(occurrence)]);
}

function closePanel({ dispatch }: Context) {
  return dispatch([new ClearCalendarEvent(), new CalendarCloseEventDetailsSidenav(), new ClearTargetEvent()]);
}

function isOfEvent({ id }: EventDate, changed: CalendarEvent) {
  return [changed.id, changed.recurrenceEventId].includes(id);
}

function find(occurrences: CalendarEventOccurrence[], date: EventDate, changed: CalendarEvent | null) {
  const found = findAgain(occurrences, date);
  if (found || !changed || !isOfEvent(date, changed)) return found;
  return findNearest(occurrences, { id: changed.id, startTime: date.startTime });
}
