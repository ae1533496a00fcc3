import { ApplicationRef, inject } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, filter, map } from 'rxjs';
import {
  ConfirmDialogAnswer,
  ConfirmDialogComponent,
  type ConfirmDialogData,
} from '~/core/dialogs/confirm-dialog.component';
import { openMenuButton } from '~/core/dialogs/take-focus';
import { whatGoes } from '~/shared/dialogs/deletion-question';

export interface DoomedEntries {
  folders: readonly { name: string; filesCount?: number }[];
  items: readonly { name?: string }[];
}

/**
 * Gives a function that asks before folders and what lies in them are deleted: a single entry is named, several are
 * counted, and so is what lies in the folders.
 */
export function injectEntriesDeletion(inside: 'files' | 'items' = 'files') {
  const translate = inject(TranslateService);
  const ask = injectQuestionByEnter();
  return ({ folders, items }: DoomedEntries, warning?: string) => {
    const names = [...folders, ...items].map(({ name }) => name);
    const files = folders.reduce((sum, { filesCount = 0 }) => sum + filesCount, 0);
    const params = { ...whatGoes(names), files, inside };
    const message: string = translate.instant(questionFor(names, !!folders.length), params);
    return ask({ message, warning });
  };
}

/** Gives a function that asks with a dialog in which Enter says yes. */
export function injectQuestionByEnter() {
  const dialog = inject(MatDialog);
  const application = inject(ApplicationRef);
  return (data: ConfirmDialogData) => {
    const answer = confirmByEnter(dialog, data);
    // The question has the focus before the next key: an arrow on the way to "Cancel" would miss it, but not Enter.
    // A menu that has led here would take it back at once.
    if (!openMenuButton()) application.tick();
    return answer;
  };
}

function questionFor([name, ...others]: readonly (string | undefined)[], hasFolder: boolean) {
  if (!name || others.length) return 'DIALOGS.CONFIRM_DELETE_ITEMS';
  return hasFolder ? 'DIALOGS.DELETE_FOLDER' : 'DIALOGS.DELETE_ITEM';
}

/** Enter says yes, except on the cancel button, and unless it is still held down from before. */
function confirmByEnter(dialog: MatDialog, data: ConfirmDialogData): Observable<boolean> {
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
