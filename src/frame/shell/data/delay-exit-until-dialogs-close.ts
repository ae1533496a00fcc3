import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { filter, mergeMap } from 'rxjs';
import { PendingSaves } from '~/core/api/pending-saves';

/**
 * After the user has confirmed a dialog, delays leaving the page until the dialog has closed. The dialog's changes are
 * saved only then.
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
