import { convertToServerEvent } from './all-day-conversion';
import * as periods from './calendar-periods';
import * as occurrences from './event-occurrences';
import { filterRemovedAndEditedEvents } from './event-overrides';
import { extractRepeatableEventsByKeyEventsViewMode } from './key-event-occurrences';
import { getEditEvent } from './open-event/event-to-edit';
import * as steps from './period-steps';
import { getProcessedTime } from './processed-time';
import * as reminder from './reminder-time';
import * as series from './series-dates';
import * as titles from './view-titles';
import { tryParseRRule } from '~/core/helpers/try-parse-rrule';

/** Import this file only in code that is loaded on demand, because it also loads the large recurrence library. */
export class CalendarEventHelper {
  static readonly extractRepeatableEvents = occurrences.extractRepeatableEvents;
  static readonly extractRepeatableEventsByKeyEventsViewMode = extractRepeatableEventsByKeyEventsViewMode;
  static readonly extractEvents = occurrences.extractEvents;
  static readonly getNewEvent = occurrences.getNewEvent;
  static readonly setNewEventIndex = occurrences.setNewEventIndex;
  static readonly isEventInPeriod = occurrences.isEventInPeriod;
  static readonly filterRemovedAndEditedEvents = filterRemovedAndEditedEvents;

  static readonly getRRuleEvents = series.getRRuleEvents;
  static readonly getRRuleOptions = series.getRRuleOptions;
  static readonly tryParseRRule = tryParseRRule;

  static readonly getDayPeriod = periods.getDayPeriod;
  static readonly extractRepeatableEventsStartAndEndDates = periods.extractRepeatableEventsStartAndEndDates;
  static readonly getCalendarEventsFilter = periods.getCalendarEventsFilter;
  static readonly getKeyEventsFilter = periods.getKeyEventsFilter;

  static readonly onSwipe = steps.onSwipe;
  static readonly changePeriod = steps.changePeriod;
  static readonly changePeriodByMonth = steps.changePeriodByMonth;
  static readonly checkSelectedDate = steps.checkSelectedDate;

  static readonly getCurrentTitle = titles.getCurrentTitle;
  static readonly getCurrentMonthTitle = titles.getCurrentMonthTitle;
  static readonly getCurrentViewNavigationBarIcon = titles.getCurrentViewNavigationBarIcon;

  static readonly getProcessedTime = getProcessedTime;

  static readonly getEditEvent = getEditEvent;
  static readonly updateTimeZoneOffset = convertToServerEvent;
  static readonly getReminderTime = reminder.getReminderTime;
}
