import type { QuizGroup } from '../../data/forms/quiz-forms';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';

const isSet = (moment: Dayjs | null): moment is Dayjs => !!moment?.isValid();

/** Which days the calendars of a quiz offer. */
export class QuizDateFilters {
  /** The end limits the start only once there is one. */
  static startDateFilter(day: Dayjs | null, { controls: { startDate, endDate } }: QuizGroup) {
    if (!day || day.isBefore(dayjs(), 'day')) return false;
    return !isSet(startDate.value) || !isSet(endDate.value) || !day.isAfter(endDate.value, 'day');
  }

  static endDateFilter(day: Dayjs | null, { controls: { startDate } }: QuizGroup) {
    if (!day) return false;
    const first = isSet(startDate.value) && startDate.valid ? startDate.value : dayjs();
    return !day.isBefore(first, 'day');
  }
}
