import type { MatDialog } from '@angular/material/dialog';
import { filter } from 'rxjs';
import { ConfirmDialogComponent } from '~/core/dialogs/confirm-dialog.component';

/** Answers only with a yes. */
export function confirmProgramDeletion(dialog: MatDialog, count = 1) {
  const texts =
    count > 1
      ? { title: 'PROGRAMS.DELETE_PROGRAMS_TITLE', message: 'PROGRAMS.DELETE_PROGRAMS_MESSAGE' }
      : { title: 'PROGRAMS.DELETE_PROGRAM_TITLE', message: 'PROGRAMS.DELETE_PROGRAM_MESSAGE' };
  return ConfirmDialogComponent.open(dialog, texts).pipe(filter(Boolean));
}
