import { HttpClient } from '@angular/common/http';
import { InjectionToken, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { forkJoin, of, switchMap } from 'rxjs';
import { CurrentUserState } from '~/core/session/current-user.state';
import { StartupResolver } from '~/core/start/startup.resolver';

/** Brings the slices of a signed-in person; to be called in an injection context. */
export const PROVIDE_SIGNED_IN = new InjectionToken<() => Promise<unknown>>('provide-signed-in');

/** The guard of benches that need a whole session. */
export function enterAsCoach() {
  const startup = inject(StartupResolver);
  // A second sign-in would end the session under the requests that are on their way.
  const signIn = inject(Store).selectSnapshot(CurrentUserState.user)
    ? of(null)
    : inject(HttpClient).post('/api/Authorization/Login', { userName: 'coach', password: 'demo' });
  return forkJoin([signIn, inject(PROVIDE_SIGNED_IN)()]).pipe(switchMap(() => startup.resolve()));
}
