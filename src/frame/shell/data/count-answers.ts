import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { filter, mergeMap } from 'rxjs';
import { PendingSaves } from '~/core/api/pending-saves';

/** What a dialog's answer saves leaves when the dialog has gone. Until then the answer is on its way itself. */
export function countAnswers() {
  const saves = inject(PendingSaves);
  inject(MatDialog)
    .afterOpened.pipe(
      mergeMap(dialog =>
        dialog.beforeClosed().pipe(
          filter(Boolean),
          mergeMap(() => saves.count(dialog.afterClosed())),
        ),
      ),
      takeUntilDestroyed(),
    )
    .subscribe();
}
