import { inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { closeOnlyBy } from './close-only-by';
import { UnsavedChangesDialogService } from './unsaved-changes-dialog.service';

/**
 * Nothing typed into the calling dialog is lost by accident: only its own Cancel drops it without a question. While it
 * saves, it stays.
 */
export function askBeforeClosing(hasChanges: () => boolean, isSaving = () => false) {
  const dialog = inject(MatDialogRef);
  const unsavedChanges = inject(UnsavedChangesDialogService);
  closeOnlyBy(dialog, () => {
    if (!isSaving()) unsavedChanges.unlessKept(hasChanges()).subscribe(() => dialog.close());
  });
}
