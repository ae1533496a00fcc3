import { InjectionToken, inject } from '@angular/core';
import { forkJoin, switchMap } from 'rxjs';
import { ensureSession } from './sign-in-as-coach';
import { StartupResolver } from '~/core/start/startup.resolver';

/** Brings the slices of a signed-in person; to be called in an injection context. */
export const PROVIDE_SIGNED_IN = new InjectionToken<() => Promise<unknown>>('provide-signed-in');

/** The guard of benches that need a whole session. */
export function enterAsCoach() {
  const startup = inject(StartupResolver);
  return forkJoin([ensureSession(), inject(PROVIDE_SIGNED_IN)()]).pipe(switchMap(() => startup.resolve()));
}
