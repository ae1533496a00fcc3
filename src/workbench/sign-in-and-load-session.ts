import { InjectionToken, inject } from '@angular/core';
import { forkJoin, switchMap } from 'rxjs';
import { signInIfNeeded } from './sign-in-as-coach';
import { StartupResolver } from '~/core/start/startup.resolver';

/** Loads the store slices for signed-in users. Must be called in an injection context. */
export const LOAD_SIGNED_IN_SLICES = new InjectionToken<() => Promise<unknown>>('provide-signed-in');

/** Route guard that signs in as `coach` and loads the data of this user before the page opens. */
export function signInAndLoadSession() {
  const startup = inject(StartupResolver);
  return forkJoin([signInIfNeeded(), inject(LOAD_SIGNED_IN_SLICES)()]).pipe(switchMap(() => startup.resolve()));
}
