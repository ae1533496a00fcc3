import { getDayPeriod } from './calendar-periods';
import * as occurrences from './event-occurrences';
import { filterRemovedAndEditedEvents } from './event-overrides';
import * as series from './series-dates';
import { tryParseRRule } from '~/core/helpers/try-parse-rrule';

/** Needs the recurrence library: only lazy code imports this file. */
export class CalendarEventHelper {
  static readonly extractRepeatableEvents = occurrences.extractRepeatableEvents;
  static readonly extractEvents = occurrences.extractEvents;
  static readonly getNewEvent = occurrences.getNewEvent;
  static readonly setNewEventIndex = occurrences.setNewEventIndex;
  static readonly isEventInPeriod = occurrences.isEventInPeriod;
  static readonly filterRemovedAndEditedEvents = filterRemovedAndEditedEvents;

  static readonly getRRuleEvents = series.getRRuleEvents;
  static readonly getRRuleOptions = series.getRRuleOptions;
  static readonly tryParseRRule = tryParseRRule;

  static readonly getDayPeriod = getDayPeriod;
}
