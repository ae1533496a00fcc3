import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngxs/store';
import { filter, skip } from 'rxjs';
import { HubStateSelectors } from './hub-state.selectors';

/**
 * Emits each time the client has reconnected to the server after a lost connection. Data should then be reloaded,
 * because the server doesn't resend the events that the client has missed.
 */
export function observeHubReconnections() {
  return inject(Store)
    .select(HubStateSelectors.isConnectionLost)
    .pipe(
      skip(1),
      filter(isLost => !isLost),
      takeUntilDestroyed(),
    );
}
