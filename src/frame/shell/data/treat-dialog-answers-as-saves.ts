import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { filter, mergeMap } from 'rxjs';
import { PendingSaves } from '~/core/api/pending-saves';

/**
 * Counts a dialog's answer as a pending save until the dialog has closed, because the save that the answer triggers
 * starts only then.
 */
export function treatDialogAnswersAsSaves() {
  const saves = inject(PendingSaves);
  inject(MatDialog)
    .afterOpened.pipe(
      mergeMap(dialog =>
        dialog.beforeClosed().pipe(
          filter(Boolean),
          mergeMap(() => saves.trackSave(dialog.afterClosed())),
        ),
      ),
      takeUntilDestroyed(),
    )
    .subscribe();
}
