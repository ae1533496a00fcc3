import { createDeletionActionForImportedEvent } from './imported-deletion';
import type { DeletedPart } from '../events/event-deletion';
import { CalendarType } from '~/core/enums/calendar';
import { Calendar } from '~/core/models/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';

const { Google, Microsoft } = CalendarType;
const single = { remoteId: 'one' };
const ofSeries = { remoteId: 'one', recurrenceRemoteId: 'all' };

const deleteGoogleEvent = '[Calendar] Delete google calendar event';
const deleteOutlookEvent = '[Calendar] Delete outlook calendar event';

it.each<[string, CalendarType, DeletedPart, Partial<CalendarEvent>, string, string?]>([
  ['single Google event', Google, 'event', single, deleteGoogleEvent, 'one'],
  ['single Outlook event', Microsoft, 'event', single, deleteOutlookEvent, 'one'],
  ['Google series', Google, 'event', ofSeries, deleteGoogleEvent, 'all'],
  ['Outlook series', Microsoft, 'event', ofSeries, deleteOutlookEvent, 'all'],
  ['Google occurrence with an id of its own', Google, 'date', ofSeries, deleteGoogleEvent, 'one'],
  ['Google occurrence without an id', Google, 'date', single, '[Calendar] Delete occurrence google calendar event'],
  ['Outlook occurrence', Microsoft, 'date', ofSeries, deleteOutlookEvent, 'one'],
  [
    'Google occurrence and all later ones',
    Google,
    'following',
    ofSeries,
    '[Calendar] Delete this and following occurrence google calendar event',
  ],
  [
    'Outlook occurrence and all later ones',
    Microsoft,
    'following',
    ofSeries,
    '[Calendar] Delete this and following occurrence outlook calendar event',
  ],
])(
  'only the occurrences that the user has selected are deleted from an imported calendar (%s)',
  (_, calendarType, part, ids, type, remoteId) => {
    const event = new CalendarEvent({ ...ids, startTime: 100, endTime: 200 });
    const action = createDeletionActionForImportedEvent(event, part, new Calendar({ id: 4, calendarType }));
    expect((action.constructor as unknown as { type: string }).type).toBe(type);
    if ('eventId' in action) expect([action.calendarId, action.eventId]).toEqual([4, remoteId]);
    else expect(remoteId).toBeUndefined();
  },
);
