import type { Store } from '@ngxs/store';
import { type MonoTypeOperatorFunction, tap } from 'rxjs';
import { SetSearchTerm } from './users-filter.actions';
import { UsersFilterSelectors } from './users-filter.selectors';

/** Once a change is stored, the list shows everybody again, unless it has been searched anew since this call. */
export function endSearch<Reply>(store: Store): MonoTypeOperatorFunction<Reply> {
  const query = () => store.selectSnapshot(UsersFilterSelectors.query);
  const before = query();
  return tap(() => query() === before && store.dispatch(new SetSearchTerm('')));
}
