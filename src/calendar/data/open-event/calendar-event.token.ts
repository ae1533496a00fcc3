import { StateToken } from '@ngxs/store';
import type { CalendarEventRepeatDetail } from './calendar-event-repeat-detail';
import type { ItineraryEvent } from './itinerary-event';
import type { CalendarEventAttendance } from '../events/calendar-event-attendance';
import type { Dayjs } from '~/core/helpers/dayjs';
import type { Assign } from '~/core/models/assign';
import type { CalendarEvent, ExternalUser } from '~/core/models/calendar-event';
import type { FormRecord } from '~/core/store/form-record';

/** The event that is open in the details or in the editor. */
export interface CalendarEventStateModel {
  isLoading: boolean;
  assign: Assign;
  /** Whether the editor was opened to create a copy of an event. */
  isDuplicate: boolean;
  calendarEvent: CalendarEvent | null;
  /** The series to which the open event belongs. Only set for imported events. */
  parentRemoteEvent: CalendarEvent | null;
  calendarEventPersons: CalendarEventAttendance[];
  calendarEventRepeatDetail: CalendarEventRepeatDetail | null;
  /** Id of the calendar that contains the open event. */
  calendarId: number;
  defaultColor: string;
  startTime: number;
  /** All items of the event's schedule, both saved and new. */
  itineraryEvents: ItineraryEvent[];
  /** The new items of the event's schedule. They are saved together with the event. */
  newItineraryEvents: CalendarEvent[];
  externalUsers: ExternalUser[];
  /** The item of the event's schedule that the user is editing. */
  editingItineraryEvent: CalendarEvent | null;
  eventForm: FormRecord<EventFormModel>;
  itineraryForm: FormRecord<EventFormModel>;
}

/** The store contains a copy of the editor's forms. This type lists only those fields that other code reads there. */
export interface EventFormModel {
  type: number;
  startDate: Dayjs | null;
}

export const CALENDAR_EVENT_STATE = new StateToken<CalendarEventStateModel>('calendarEventState');
