import { Injectable, inject } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { CodeSheetData } from './code-bottom-sheet.component';
import { injectOpener } from '~/core/dialogs/inject-opener';

/** Provided by each component that uses it: the sheet must be the area's, like the one that it may replace. */
@Injectable()
export class CodeSheetService {
  private readonly sheets = inject(MatBottomSheet);

  /** Answers with the snippet to attach, or with nothing. */
  readonly openBottomSheet = injectOpener(
    () => import('./code-bottom-sheet.component'),
    ({ CodeBottomSheetComponent }, data: CodeSheetData) => CodeBottomSheetComponent.open(this.sheets, data),
    { ahead: true },
  );
}
