import { linkedSignal } from '@angular/core';
import { select } from '@ngxs/store';
import { LibraryEntriesSelectors } from './library-entries.selectors';

/** A folder shows when both its files and its folders have come: the later would push the earlier aside. */
export function injectIsAwaited() {
  const status = select(LibraryEntriesSelectors.status);
  const listed = select(LibraryEntriesSelectors.entries);
  return linkedSignal<{ isLoading: boolean; isEmpty: boolean }, boolean>({
    source: () => ({ isLoading: ['unasked', 'loading'].includes(status()), isEmpty: !listed().length }),
    computation: ({ isLoading, isEmpty }, before) => isLoading && (isEmpty || (before?.value ?? true)),
  }).asReadonly();
}
