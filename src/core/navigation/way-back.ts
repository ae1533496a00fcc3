import type { Location } from '@angular/common';
import type { Navigation } from '@angular/router';

/** Marks a step of the phone's own button. */
export const wayBack = { isWayBack: true };

/** A browser's Back finds the address in the tab's history, and so does a reload. */
export function isWayBack({ extractedUrl, extras }: Navigation, location: Location) {
  const entry = location.getState() as { navigationId?: number } | null;
  return !!extras.state?.['isWayBack'] || (!!entry?.navigationId && location.path() === `${extractedUrl}`);
}
