import type { EventAssignResult } from './event-assign-result';
import type { ItineraryEvent } from './itinerary-event';
import type { CalendarEventAttendance } from '../events/calendar-event-attendance';
import type { Assign } from '~/core/models/assign';
import type { CalendarEvent } from '~/core/models/calendar-event';

export class SetCalendarEvent {
  static readonly type = '[Calendar Event] Set calendar event';
  constructor(readonly calendarEvent: CalendarEvent) {}
}

/** Stores the series to which the open event belongs. Only used for imported events. */
export class SetParentRemoteEvent {
  static readonly type = '[Calendar Event] Set parent remote event';
  constructor(readonly calendarEvent: CalendarEvent | null) {}
}

/** Dispatched after the server has stored a new event. Shows a success message and returns to the calendar. */
export class CreateCalendarEvent {
  static readonly type = '[Calendar Event] Create calendar event';
  constructor(readonly payload: CalendarEvent) {}
}

export class UpdateCalendarEvent {
  static readonly type = '[Calendar Event] Update calendar event';
  constructor(
    readonly payload: CalendarEvent,
    readonly originalStartTime?: number,
  ) {}
}

export class UpdateOccurrenceCalendarEvent {
  static readonly type = '[Calendar Event] Update Occurrence calendar event';
  constructor(readonly payload: CalendarEvent) {}
}

export class ClearCalendarEvent {
  static readonly type = '[Calendar Event] Clear calendar event';
}

export class NavigateBack {
  static readonly type = '[Calendar Event] Navigate back';
}

export class SetStartTime {
  static readonly type = '[Calendar Event] Set start time';
  constructor(readonly payload: number) {}
}

export class AddCalendarEventItinerary {
  static readonly type = '[Calendar Event] Add calendar event itinerary';
  constructor(readonly payload: CalendarEvent) {}
}

export class SetIsDuplicateEvent {
  static readonly type = '[Calendar Event] Set is duplicate event';
  constructor(readonly payload: boolean) {}
}

export class SetAssignedUsers {
  static readonly type = '[Calendar Event] Set assigned users';
  constructor(readonly assign: Assign | null) {}
}

export class UpdateAssignedUsers {
  static readonly type = '[Calendar Event] Update assigned users';
  constructor(readonly payload: EventAssignResult) {}
}

export class UpdateAssignedUsersForEditingItineraryEvent {
  static readonly type = '[Calendar Event] Update assigned users for editing itinerary event';
  constructor(readonly payload: EventAssignResult) {}
}

export class AddItineraryEvent {
  static readonly type = '[Calendar Event] Add itinerary event';
  constructor(readonly payload: CalendarEvent) {}
}

export class CalendarEventSetLoadingState {
  static readonly type = '[Calendar Event] Calendar Event set loading state';
  constructor(readonly payload: boolean) {}
}

export class ClearItineraryEvents {
  static readonly type = '[Calendar Event] Clear itinerary events';
}

export class GetItineraryEvents {
  static readonly type = '[Calendar Event] Get itinerary events';
  constructor(readonly payload: number) {}
}

export class SetItineraryEventsFromServer {
  static readonly type = '[Calendar Event] Set itinerary events from server';
  constructor(readonly payload?: ItineraryEvent[]) {}
}

/** The type must stay unchanged, including the space at its end. */
export class SetCalendarId {
  static readonly type = '[Calendar Event] Set calendar id ';
  constructor(readonly calendarId: number) {}
}

export class AddItineraryEvents {
  static readonly type = '[Calendar Event] Add itinerary events';
  constructor(readonly payload: ItineraryEvent[]) {}
}

export class UpdateEditingItineraryEvent {
  static readonly type = '[Calendar Event] Update editing itinerary event';
  constructor(readonly editingEvent: CalendarEvent | null) {}
}

export class GetCalendarEventAssign {
  static readonly type = '[Calendar Event] Get calendar event assign';
  constructor(readonly calendarEventPersons: CalendarEventAttendance[]) {}
}

export class UpdateCalendarEventAssign {
  static readonly type = '[Calendar Event] Update calendar event assign';
  constructor(readonly calendarEventPerson: CalendarEventAttendance) {}
}

export class GetCalendarEventRepeatDetail {
  static readonly type = '[Calendar Event] Get calendar event repeat detail';
  constructor(readonly payload: CalendarEvent) {}
}

export class UpdateCalendarEventOnly {
  static readonly type = '[Calendar Event] Update calendar event only';
  constructor(readonly payload: CalendarEvent) {}
}

export class SetDefaultColor {
  static readonly type = '[Calendar Event] Set default color';
  constructor(readonly payload: string) {}
}
