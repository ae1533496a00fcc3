import { Injectable, inject } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { CodeSheetData } from './code-bottom-sheet.component';
import { injectLazyDialogOpener } from '~/core/dialogs/inject-lazy-dialog-opener';

/**
 * Opens the bottom sheet for code snippets. Components must provide this service themselves, because the root injector
 * lacks the default settings for bottom sheets.
 */
@Injectable()
export class CodeSheetService {
  private readonly sheets = inject(MatBottomSheet);

  /** Emits the snippet to attach, or undefined if the bottom sheet was closed. */
  readonly openBottomSheet = injectLazyDialogOpener(
    () => import('./code-bottom-sheet.component'),
    ({ CodeBottomSheetComponent }, data: CodeSheetData) => CodeBottomSheetComponent.open(this.sheets, data),
    { ahead: true },
  );
}
