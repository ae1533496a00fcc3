import type { MatDialog } from '@angular/material/dialog';
import { type Observable, filter, map } from 'rxjs';
import {
  ConfirmDialogAnswer,
  ConfirmDialogComponent,
  type ConfirmDialogData,
} from '~/core/dialogs/confirm-dialog.component';

export function confirmDeletion(dialog: MatDialog, warning: string) {
  return confirmByEnter(dialog, { warning });
}

/** Enter says yes, except on the cancel button, and unless it is still held down from before. */
export function confirmByEnter(dialog: MatDialog, data: ConfirmDialogData): Observable<boolean> {
  const answer = ConfirmDialogComponent.open(dialog, { ...data, isConfirmFocused: true });
  const question = dialog.openDialogs.at(-1)!;
  question
    .keydownEvents()
    .pipe(filter(({ key, target }) => key === 'Enter' && (target as Element).id !== 'confirm-dialog-cancel-btn'))
    .subscribe(event => {
      // Otherwise the button that gets the focus back would be pressed.
      event.preventDefault();
      if (!event.repeat) question.close(ConfirmDialogAnswer.Confirmed);
    });
  return answer.pipe(map(Boolean));
}
