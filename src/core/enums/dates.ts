export const DatePatternConstants = {
  dateFormat: 'D',
  dayFormat: 'ddd',
  fullDayFormat: 'MMM, ddd',
  monthFormat: 'ddd, MMMM D',
  standardDate: 'MM/DD/YYYY',
  timeFormat: 'h:mm a',
} as const;
