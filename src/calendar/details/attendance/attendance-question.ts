import { isWholeSeries } from '~/calendar/data/event-overrides';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

/** The key of the question. One answer counts for a whole series; a date that was changed has answers of its own. */
export function getAttendanceQuestion(event: CalendarEventFields, ofOneDate = 'ATTENDING_STATUS.QUESTION') {
  return isWholeSeries(event) ? 'ATTENDING_STATUS.QUESTION_SERIES' : ofOneDate;
}
