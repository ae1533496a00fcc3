import type { StateContext } from '@ngxs/store';
import { tap } from 'rxjs';

export type LoadStatus = 'loading' | 'loaded' | 'failed';

/** Of what needs all its parts. */
export function joinStatuses(...parts: LoadStatus[]): LoadStatus {
  if (parts.includes('failed')) return 'failed';
  return parts.includes('loading') ? 'loading' : 'loaded';
}

/** Keeps the status of a load in its slice. What has come once stays, though a later load fails. */
export function followLoad<Reply, Model, Field extends keyof Model>(
  { getState, patchState }: StateContext<Model>,
  field: LoadStatus extends Model[Field] ? Field : never,
) {
  const set = (status: LoadStatus) => patchState({ [field]: status } as Partial<Model>);
  const isLoaded = () => getState()[field] === 'loaded';
  return tap<Reply>({
    subscribe: () => isLoaded() || set('loading'),
    next: () => set('loaded'),
    error: () => isLoaded() || set('failed'),
  });
}
