import type { CalendarEvent } from '~/core/models/calendar-event';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

export class GetOutlookEvent {
  static readonly type = '[Calendar] Get outlook event';
  constructor(
    readonly calendarId: number,
    readonly payload: Pick<CalendarEventOccurrence, 'remoteId' | 'recurrenceRemoteId'>,
  ) {}
}

export class GetOutlookEventDetails {
  static readonly type = '[Calendar] Get outlook event details';
  constructor(
    readonly calendarId: number,
    readonly payload: Pick<CalendarEventOccurrence, 'remoteId' | 'recurrenceRemoteId'>,
  ) {}
}

export class GetListOutlookEvents {
  static readonly type = '[Calendar] Get list outlook events';
}

export class CreateOutlookCalendarEvent {
  static readonly type = '[Calendar] Create outlook calendar event';
  constructor(readonly payload: CalendarEvent) {}
}

export class UpdateOutlookCalendarEvent {
  static readonly type = '[Calendar] Update outlook calendar event';
  constructor(
    readonly payload: CalendarEvent,
    readonly originalStartTime?: number,
  ) {}
}

export class DeleteOutlookCalendarEvent {
  static readonly type = '[Calendar] Delete outlook calendar event';
  constructor(
    readonly calendarId: number,
    readonly eventId: string,
  ) {}
}

export class DeleteOccurrenceOutlookCalendarEvent {
  static readonly type = '[Calendar] Delete occurrence outlook calendar event';
  constructor(readonly outlookEvent: CalendarEvent) {}
}

export class DeleteThisAndFollowingOccurrenceOutlookCalendarEvent {
  static readonly type = '[Calendar] Delete this and following occurrence outlook calendar event';
  constructor(readonly outlookEvent: CalendarEvent) {}
}

export class UpdateThisAndFollowingOccurrenceOutlookCalendarEvent {
  static readonly type = '[Calendar] Update this and following occurrence outlook calendar event';
  constructor(readonly outlookEvent: CalendarEvent) {}
}
