import { Injectable, inject } from '@angular/core';
import { Store, select } from '@ngxs/store';
import { CalendarEventsSelectors } from '../../data/events/calendar-events.selectors';
import { OnEventClick, OnRemoteEventClick } from '../../data/events/calendar-events.actions';
import { isSameDate } from '../../data/events/is-same-date';
import {
  CalendarNavigationBarSwipe,
  SetCurrentCalendarViewMode,
  SetSelectedDate,
} from '../../data/navigation/calendar-navigation-bar.actions';
import { CalendarEventSelectors, type EventPiece } from '../../data/open-event/calendar-event.selectors';
import { OpenFeatureConversation } from '~/chat/data/chat.actions';
import { CalendarView } from '~/core/enums/calendar';
import { FeatureKind } from '~/core/enums/features';
import type { Dayjs } from '~/core/helpers/dayjs';
import { SharedViewModel } from '~/core/models/shared-view-model';

/** Also the beginning of the id of an event's join button. */
export type EventPlace =
  | 'calendar-day-all-event'
  | 'calendar-day-hour-event'
  | 'calendar-week-all-day-event'
  | 'calendar-week-day-event'
  | 'calendar-month-cell-event';

/** What the grids do, and what they ask for each of their events. */
@Injectable({ providedIn: 'root' })
export class GridEventsService {
  private readonly store = inject(Store);
  private readonly selected = select(CalendarEventsSelectors.selectedCalendarEvent);
  private readonly joinsBlock = select(CalendarEventSelectors.isShowJoinBtnForWeekDayEvent);
  private readonly joinRules = {
    'calendar-day-all-event': select(CalendarEventSelectors.isShowJoinBtn4DayAllEvent),
    'calendar-day-hour-event': this.joinsBlock,
    'calendar-week-all-day-event': select(CalendarEventSelectors.isShowJoinBtn4WeekAllDayEvent),
    'calendar-week-day-event': this.joinsBlock,
    'calendar-month-cell-event': select(CalendarEventSelectors.isShowJoinBtn4MonthCellEvent),
  };

  canJoin(event: EventPiece, place: EventPlace) {
    return this.joinRules[place]()(event);
  }

  isEventSelected(event: EventPiece) {
    const selected = this.selected();
    return !!selected && isSameDate(event, selected);
  }

  open(event: EventPiece) {
    this.store.dispatch(event.remoteId ? new OnRemoteEventClick(event) : new OnEventClick(event));
  }

  join({ id: featureId, name: title }: EventPiece) {
    const conversation = new SharedViewModel({ featureId, featureType: FeatureKind.Calendar, title });
    this.store.dispatch(new OpenFeatureConversation(conversation, FeatureKind.Calendar, true, true));
  }

  goToSelectedDay(date: Dayjs) {
    this.store.dispatch([new SetSelectedDate(date), new SetCurrentCalendarViewMode(CalendarView.Day)]);
  }

  /** -1 to the left, which is the next period. */
  swipe(direction: -1 | 1) {
    this.store.dispatch(new CalendarNavigationBarSwipe(direction));
  }
}
