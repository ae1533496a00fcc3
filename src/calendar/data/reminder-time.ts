import { ReminderUnit } from '~/core/enums/calendar';
import { secInDay, secInHour, secInMinute, secInWeek } from '~/core/helpers/seconds';

const lengths = {
  [ReminderUnit.Minute]: secInMinute,
  [ReminderUnit.Hour]: secInHour,
  [ReminderUnit.Day]: secInDay,
  [ReminderUnit.Week]: secInWeek,
};

/** In seconds. */
export function getReminderTime(amount: number, unit: ReminderUnit) {
  return amount * (lengths[unit] ?? secInMinute);
}

/** The largest unit that holds the seconds without a rest; minutes may have one. */
export function splitReminderTime(seconds: number) {
  const { Week, Day, Hour, Minute } = ReminderUnit;
  const unit = [Week, Day, Hour].find(unit => seconds % lengths[unit] === 0) ?? Minute;
  return { amount: seconds / lengths[unit], unit };
}
