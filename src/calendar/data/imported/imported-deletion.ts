import {
  DeleteGoogleCalendarEvent,
  DeleteOccurrenceGoogleCalendarEvent,
  DeleteThisAndFollowingOccurrenceGoogleCalendarEvent,
} from './calendar-google-event.actions';
import {
  DeleteOutlookCalendarEvent,
  DeleteThisAndFollowingOccurrenceOutlookCalendarEvent,
} from './calendar-outlook-event.actions';
import { convertToServerEvent } from '../all-day-conversion';
import { getOriginalStartTime } from '../event-overrides';
import type { DeletedPart } from '../events/event-deletion';
import { CalendarType } from '~/core/enums/calendar';
import type { Calendar } from '~/core/models/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';

/**
 * Returns the action that deletes an imported event. `part` tells whether to delete a single date of a series, all
 * dates, or one date and all later ones.
 */
export function createDeletionActionForImportedEvent(event: CalendarEvent, part: DeletedPart, calendar: Calendar) {
  const isGoogle = calendar.calendarType === CalendarType.Google;
  const DeleteById = isGoogle ? DeleteGoogleCalendarEvent : DeleteOutlookCalendarEvent;
  if (part === 'event') return new DeleteById(calendar.id, event.recurrenceRemoteId || event.remoteId!);
  // Delete a single date of a series by its own id. In a Google calendar, only changed dates have such an id.
  if (part === 'date' && (!isGoogle || event.recurrenceRemoteId)) return new DeleteById(calendar.id, event.remoteId!);
  const date = convertToServerEvent(new CalendarEvent({ ...event, originalStartTime: getOriginalStartTime(event) }));
  if (part === 'date') return new DeleteOccurrenceGoogleCalendarEvent(date);
  return isGoogle
    ? new DeleteThisAndFollowingOccurrenceGoogleCalendarEvent(date)
    : new DeleteThisAndFollowingOccurrenceOutlookCalendarEvent(date);
}
