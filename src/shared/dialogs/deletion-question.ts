import { inject } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { ConfirmDialogComponent } from '~/core/dialogs/confirm-dialog.component';

type Names = readonly (string | null | undefined)[];

const longestName = 60;

/** Keys of texts that name the one thing that goes (`name`) or all of them (`names`), or say how many go (`count`). */
export interface DeletionTexts {
  /** "Confirm deletion" unless given. Its words begin with capitals, so a name belongs into the message. */
  title?: string;
  message: string;
  /** "Delete" unless given. */
  confirmLabel?: string;
}

/** Gives a function that asks before a deletion, and emits only when the answer is yes. */
export function injectDeletionQuestion() {
  const dialog = inject(MatDialog);
  const translate = inject(TranslateService);
  return (texts: DeletionTexts, names: Names) => {
    const going = whatGoes(names);
    const title: string | undefined = texts.title && translate.instant(texts.title, going);
    const message: string = translate.instant(texts.message, going);
    return ConfirmDialogComponent.open(dialog, { ...texts, title, message }).pipe(filter(Boolean));
  };
}

/** The parameters of such a text, for questions in a dialog of their own. */
export function whatGoes(names: Names) {
  const short = names.map(name => shortened(name ?? ''));
  return { count: names.length, name: short[0] ?? '', names: short.filter(Boolean).join(', ') };
}

function shortened(name: string) {
  const letters = [...name.replace(/\s+/g, ' ').trim()];
  return letters.length > longestName ? `${letters.slice(0, longestName).join('').trimEnd()}…` : letters.join('');
}
