import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import { doomedEntries } from './doomed-entries';
import { UnsavedChangesDialogService } from '~/core/dialogs/unsaved-changes-dialog.service';
import type { FileEntry } from '~/files/data/file-entry';
import { BaseConfirmService } from '~/shared/directories/base-confirm.service';
import { injectEntriesDeletion } from '~/shared/directories/confirm-deletion';

@Injectable()
export class LibraryConfirmService extends BaseConfirmService {
  private readonly askToDelete = injectEntriesDeletion();
  private readonly unsavedChanges = inject(UnsavedChangesDialogService);

  confirmUnsavedChanges() {
    return this.unsavedChanges.showUnsavedChangesDialog().pipe(map(Boolean));
  }

  confirmDeleteEntries(entries: readonly FileEntry[] = []) {
    return this.askToDelete(doomedEntries(entries));
  }
}
