import { MonthlyRepeatType, type RepeatEnds, type RepeatUnit } from '~/core/enums/calendar';

/** The repeat settings of a form: those of a new event, until a rule is read. */
export class RepeatRuleDefaults {
  every = 1;
  after = 1;
  /** Which weekday of the month; -1 for the last. */
  monthlyByWeekDay = 0;
  monthlyType = MonthlyRepeatType.OnDate;
  isRecurrenceEvent?: boolean;
  repeatTimeType?: RepeatUnit;
  ends?: RepeatEnds;
  /** The last day, as a reading. */
  untilDay?: number;
  /** Sunday is 0. */
  selectedDays?: number[];
  /** The start's weekday when the days were chosen. */
  startDay?: number;
}
