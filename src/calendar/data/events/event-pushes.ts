import { Injectable, inject } from '@angular/core';
import type { StateContext } from '@ngxs/store';
import { CalendarEventListOperators } from './calendar-event-list-operators';
import { CalendarEventMapper } from './calendar-event.mapper';
import { ProcessCalendarEvents } from './calendar-events.actions';
import type { CalendarEventsStateModel } from './calendar-events.token';
import { EventSelection } from './event-selection';
import type { ChangeOfRows } from './held-periods';
import { cutOf, cutSeries, removeDate, removeEvent, replaceSeries, splitSeries } from './held-rows';
import { PeriodLoads } from './period-loads';
import { readHalves } from './series-halves';
import { findSeries, toListItem } from '../all-day-shift';
import type { CalendarEvent } from '~/core/models/calendar-event';

type Context = StateContext<CalendarEventsStateModel>;

const toRow = CalendarEventMapper.calendarEventToListModel;
const { upsertById } = CalendarEventListOperators;

/** What others have changed, and the person in another window. */
@Injectable({ providedIn: 'root' })
export class EventPushes {
  private readonly loads = inject(PeriodLoads);
  private readonly selection = inject(EventSelection);

  /** A new event, or a date that was changed. */
  put(context: Context, payload: CalendarEvent) {
    const event = toListItem(payload, findSeries(payload, context.getState().events));
    return this.change(context, upsertById([event]), event);
  }

  update(context: Context, payload: CalendarEvent) {
    const event = toListItem(payload);
    const shown = this.change(context, rows => replaceSeries(rows, toRow(event)), event);
    if (event.recurrenceRule) this.loads.renew(context);
    return shown;
  }

  split(context: Context, payload: CalendarEvent[]) {
    const { old, next, heir } = readHalves(payload);
    return this.change(context, rows => splitSeries(rows, toRow(old), toRow(next)), heir);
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

  private change(context: Context, change: ChangeOfRows, event: CalendarEvent | null) {
    this.loads.change(context, change);
    return context.dispatch(new ProcessCalendarEvents(event));
  }

  private remove(context: Context, change: ChangeOfRows) {
    return this.change(context, change, null).pipe(this.selection.closeSheetOnLoss(context));
  }
}
