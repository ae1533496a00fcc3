import { StateToken } from '@ngxs/store';
import type { CalendarEventRepeatDetail } from './calendar-event-repeat-detail';
import type { ItineraryEvent } from './itinerary-event';
import type { CalendarEventAttendance } from '../events/calendar-event-attendance';
import type { Dayjs } from '~/core/helpers/dayjs';
import type { Assign } from '~/core/models/assign';
import type { CalendarEvent, ExternalUser } from '~/core/models/calendar-event';
import type { FormRecord } from '~/core/store/form-record';

/** The one event that is looked at in detail, or edited. */
export interface CalendarEventStateModel {
  isLoading: boolean;
  assign: Assign;
  /** The editor makes a copy of an event. */
  isDuplicate: boolean;
  calendarEvent: CalendarEvent | null;
  /** The series of an imported date. */
  parentRemoteEvent: CalendarEvent | null;
  calendarEventPersons: CalendarEventAttendance[];
  calendarEventRepeatDetail: CalendarEventRepeatDetail | null;
  /** What the editor's address says of the event. */
  calendarId: number;
  defaultColor: string;
  startTime: number;
  /** The schedule, as it is shown. */
  itineraryEvents: ItineraryEvent[];
  /** Sub-events that are sent with the event. */
  newItineraryEvents: CalendarEvent[];
  externalUsers: ExternalUser[];
  /** The one in the sub-event's sheet. */
  editingItineraryEvent: CalendarEvent | null;
  eventForm: FormRecord<EventFormModel>;
  itineraryForm: FormRecord<EventFormModel>;
}

/** What others read of the mirrored forms. */
export interface EventFormModel {
  type: number;
  startDate: Dayjs | null;
}

export const CALENDAR_EVENT_STATE = new StateToken<CalendarEventStateModel>('calendarEventState');
