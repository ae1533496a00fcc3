import { inject } from '@angular/core';
import { type NavigationError, Router } from '@angular/router';
import { showStartFailure } from './start-failure';
import { isActedOn } from '~/core/api/acted-on';
import { Failures } from '~/core/api/failures';

/** The open page stays when the next one can't be loaded, and says so; without one the window would be empty. */
export function reportFailedNavigation({ error, url }: NavigationError) {
  if (inject(Router).navigated) {
    const failures = inject(Failures);
    // Whoever asked for the page hears of it later, and may have better words.
    setTimeout(() => failures.tell(error, 'TOASTR_NOTIFICATION.PAGE_FAILED', { keyWins: true }));
  } else if (!isActedOn(error)) {
    showStartFailure(error, url);
  }
}
