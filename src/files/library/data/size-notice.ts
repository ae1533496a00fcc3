import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { DetectedTooLargeFile } from './upload.actions';
import { Failures } from '~/core/api/failures';

const noticed = new WeakSet<DetectedTooLargeFile>();

/** Gives the function that names files as too large to be uploaded. */
export function injectSizeNotice() {
  const dialog = inject(MatDialog);
  const failures = inject(Failures);
  return async (filenames: string[]) => {
    const notice = await import('../progress/exceeded-size.component').catch(failure => failures.tell(failure));
    notice?.ExceededSizeComponent.open(dialog, { filenames });
  };
}

/** Shows the notice for what the queue refuses while the caller lives; once, however many screens listen. */
export function noticeTooLargeFiles() {
  const showNotice = injectSizeNotice();
  inject(Actions)
    .pipe(ofActionDispatched(DetectedTooLargeFile), takeUntilDestroyed())
    .subscribe(refusal => {
      if (noticed.has(refusal)) return;
      noticed.add(refusal);
      showNotice(refusal.files.map(({ name }) => name));
    });
}
