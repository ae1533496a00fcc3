import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { filter, mergeMap } from 'rxjs';
import { PendingSaves } from '~/core/api/pending-saves';

/**
 * Treats an answered dialog as a pending save until the dialog has closed. Otherwise the user could leave the page
 * before the actual save starts.
 */
export function delayExitUntilDialogsClose() {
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
