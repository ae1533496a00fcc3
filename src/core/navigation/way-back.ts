import type { Navigation } from '@angular/router';

/** Marks a step of the phone's own button; the browser's are known by their trigger. */
export const wayBack = { isWayBack: true };

export function isWayBack(navigation: Navigation | null) {
  return navigation?.trigger === 'popstate' || !!navigation?.extras.state?.['isWayBack'];
}
