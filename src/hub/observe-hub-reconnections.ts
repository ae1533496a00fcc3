import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngxs/store';
import { filter, skip } from 'rxjs';
import { HubStateSelectors } from './hub-state.selectors';

/**
 * Emits each time a lost connection to the server is restored. Data should then be reloaded, because the server doesn't
 * send the missed events again.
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
