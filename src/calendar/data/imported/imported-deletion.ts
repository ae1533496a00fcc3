import {
  DeleteGoogleCalendarEvent,
  DeleteOccurrenceGoogleCalendarEvent,
  DeleteThisAndFollowingOccurrenceGoogleCalendarEvent,
} from './calendar-google-event.actions';
import {
  DeleteOutlookCalendarEvent,
  DeleteThisAndFollowingOccurrenceOutlookCalendarEvent,
} from './calendar-outlook-event.actions';
import { toServerEvent } from '../all-day-shift';
import { getStartInSeries } from '../event-overrides';
import type { DeletedPart } from '../events/event-deletion';
import { CalendarType } from '~/core/enums/calendar';
import type { Calendar } from '~/core/models/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';

/** What deletes an event of a Google or Outlook calendar, one date of it, or that date and all after it. */
export function createImportedDeletion(event: CalendarEvent, part: DeletedPart, calendar: Calendar) {
  const isGoogle = calendar.calendarType === CalendarType.Google;
  const DeleteById = isGoogle ? DeleteGoogleCalendarEvent : DeleteOutlookCalendarEvent;
  if (part === 'event') return new DeleteById(calendar.id, event.recurrenceRemoteId || event.remoteId!);
  // Outlook's dates have ids of their own; those of Google have one when they came by themselves.
  if (part === 'date' && (!isGoogle || event.recurrenceRemoteId)) return new DeleteById(calendar.id, event.remoteId!);
  const date = toServerEvent(new CalendarEvent({ ...event, originalStartTime: getStartInSeries(event) }));
  if (part === 'date') return new DeleteOccurrenceGoogleCalendarEvent(date);
  return isGoogle
    ? new DeleteThisAndFollowingOccurrenceGoogleCalendarEvent(date)
    : new DeleteThisAndFollowingOccurrenceOutlookCalendarEvent(date);
}
