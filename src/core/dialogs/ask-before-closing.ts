import { inject } from '@angular/core';
import { MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { closeOnlyBy } from './close-only-by';
import { UnsavedChangesDialogService } from './unsaved-changes-dialog.service';
import { PageExitService } from '~/core/navigation/page-exit.service';

/**
 * Nothing typed into the calling dialog is lost by accident: only its own Cancel drops it without a question. While it
 * saves, it stays.
 */
export function askBeforeClosing(hasChanges: () => boolean, isSaving = () => false) {
  const dialog = inject(MatDialogRef);
  const unsavedChanges = inject(UnsavedChangesDialogService);
  const isOpen = () => dialog.getState() === MatDialogState.OPEN;
  inject(PageExitService).askFirst('edits', () => isOpen() && hasChanges(), { endsWithTeam: true });
  closeOnlyBy(dialog, () => {
    if (!isSaving() && isOpen()) unsavedChanges.unlessKept(hasChanges()).subscribe(() => dialog.close());
  });
}
