import { Injectable, inject } from '@angular/core';
import type { StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import { CalendarEventMapper } from './calendar-event.mapper';
import { GetListCalendarEvents, ProcessCalendarEvents } from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { EventSelection } from './event-selection';
import { cutOf, cutSeries, putRows, removeDate, removeEvent, replaceSeries, splitSeries } from './held-rows';
import { PeriodLoads } from './period-loads';
import { findSeries, toListItem } from '../all-day-shift';
import type { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';

type Context = StateContext<CalendarEventsStateModel>;
type Change = (rows: CalendarEventItem[]) => CalendarEventItem[];

const toRow = CalendarEventMapper.calendarEventToListModel;

/** What others have changed, and the person in another window. */
@Injectable({ providedIn: 'root' })
export class EventPushes {
  private readonly loads = inject(PeriodLoads);
  private readonly selection = inject(EventSelection);

  /** A new event, or a date that was changed. */
  put(context: Context, payload: CalendarEvent) {
    const event = toListItem(payload, findSeries(payload, context.getState().events));
    return this.change(context, rows => putRows(rows, [toRow(event)]), event);
  }

  update(context: Context, payload: CalendarEvent) {
    const event = toListItem(payload);
    const shown = this.change(context, rows => replaceSeries(rows, toRow(event)), event);
    if (!event.recurrenceRule) return shown;
    this.loads.renew(context);
    return context.dispatch(new GetListCalendarEvents());
  }

  split(context: Context, payload: CalendarEvent[]) {
    const halves = payload.map(half => toListItem(half));
    return this.change(context, rows => splitSeries(rows, halves.map(toRow)), halves[1]);
  }

  delete(context: Context, eventId: number) {
    return this.remove(context, rows => removeEvent(rows, eventId));
  }

  deleteDate(context: Context, payload: CalendarEvent) {
    const removal = toListItem(payload, findSeries(payload, context.getState().events));
    return this.remove(context, rows => removeDate(rows, toRow(removal)));
  }

  cut(context: Context, payload: CalendarEvent) {
    const series = toRow(toListItem(payload));
    return this.remove(context, rows => cutSeries(rows, series, cutOf(series)));
  }

  private change({ getState, patchState, dispatch }: Context, change: Change, event: CalendarEvent | null) {
    patchState({ events: change(getState().events) });
    return dispatch(new ProcessCalendarEvents(event));
  }

  private remove(context: Context, change: Change) {
    return this.change(context, change, null).pipe(tap(() => this.selection.closeSheetWhenGone(context)));
  }
}
