import { signal } from '@angular/core';

/** The language in which dates are written. Who reads it follows when another one is chosen. */
export const dateLocale = signal('en');
