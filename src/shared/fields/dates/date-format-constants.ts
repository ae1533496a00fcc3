import type { MatDateFormats } from '@angular/material/core';

/** "L" stands for the short date format of the current language, such as 03/07/2026 or 07.03.2026. */
export const DateFormatConstants: MatDateFormats = {
  parse: { dateInput: 'L' },
  display: {
    dateInput: 'L',
    monthYearLabel: 'MMM YYYY',
    dateA11yLabel: 'L',
    monthYearA11yLabel: 'MMMM YYYY',
  },
};
