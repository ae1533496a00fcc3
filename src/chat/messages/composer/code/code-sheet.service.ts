import { Injectable, inject } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { CodeBottomSheetComponent, type CodeSheetData } from './code-bottom-sheet.component';
import type { CodeSnippet } from '~/core/models/code-snippet';

/** Provided by each component that uses it: the sheet must be the area's, like the one that it may replace. */
@Injectable()
export class CodeSheetService {
  private readonly sheets = inject(MatBottomSheet);

  /** The sheet is dismissed with the snippet to attach, or with nothing. */
  openBottomSheet(model?: CodeSnippet | null, canEdit = false, usedCharacters = 0) {
    return this.sheets.open<CodeBottomSheetComponent, CodeSheetData, CodeSnippet>(CodeBottomSheetComponent, {
      data: { canEdit, model, usedCharacters },
      panelClass: 'zel-bottom-sheet',
    });
  }
}
