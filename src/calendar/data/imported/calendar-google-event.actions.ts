import type { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

export class GetGoogleEvent {
  static readonly type = '[Calendar] Get google event';
  constructor(
    readonly calendarId: number,
    readonly payload: Pick<CalendarEventOccurrence, 'remoteId' | 'recurrenceRemoteId'>,
  ) {}
}

export class GetListGoogleEvents {
  static readonly type = '[Calendar] Get list google events';
}

export class UpdateOccurrenceGoogleEvent {
  static readonly type = '[Calendar] Update occurrence google event';
  constructor(readonly payload: CalendarEvent) {}
}

export class CreateGoogleCalendarEvent {
  static readonly type = '[Calendar] Create google calendar event';
  constructor(readonly payload: CalendarEvent) {}
}

export class UpdateGoogleCalendarEvent {
  static readonly type = '[Calendar] Update google calendar event';
  constructor(
    readonly payload: CalendarEvent,
    readonly originalStartTime?: number,
  ) {}
}

export class DeleteGoogleCalendarEvent {
  static readonly type = '[Calendar] Delete google calendar event';
  constructor(
    readonly calendarId: number,
    readonly eventId: string,
  ) {}
}

export class DeleteOccurrenceGoogleCalendarEvent {
  static readonly type = '[Calendar] Delete occurrence google calendar event';
  constructor(readonly googleEvent: CalendarEvent) {}
}

export class DeleteThisAndFollowingOccurrenceGoogleCalendarEvent {
  static readonly type = '[Calendar] Delete this and following occurrence google calendar event';
  constructor(readonly googleEvent: CalendarEvent) {}
}

export class UpdateThisAndFollowingOccurrenceGoogleCalendarEvent {
  static readonly type = '[Calendar] Update this and following occurrence google calendar event';
  constructor(readonly googleEvent: CalendarEvent) {}
}

export class ProcessCalendarGoogleEvents {
  static readonly type = '[Calendar] Process calendar google events';
}

export class ResetAndGetGoogleEventsList {
  static readonly type = '[Calendar] Reset and get google events list';
}
