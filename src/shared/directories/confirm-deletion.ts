import type { MatDialog } from '@angular/material/dialog';
import { type Observable, filter, map } from 'rxjs';
import { ConfirmDialogAnswer, ConfirmDialogComponent } from '~/core/dialogs/confirm-dialog.component';

/** Enter says yes, unless it is still held down from before. */
export function confirmDeletion(dialog: MatDialog, warning: string): Observable<boolean> {
  const answer = ConfirmDialogComponent.open(dialog, { warning });
  const question = dialog.openDialogs.at(-1)!;
  question
    .keydownEvents()
    .pipe(filter(({ key, repeat }) => key === 'Enter' && !repeat))
    .subscribe(event => {
      // Otherwise the button that gets the focus back would be pressed.
      event.preventDefault();
      question.close(ConfirmDialogAnswer.Confirmed);
    });
  return answer.pipe(map(Boolean));
}
