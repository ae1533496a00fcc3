import { EnvironmentInjector, Injectable, createEnvironmentInjector, importProvidersFrom, inject } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { CodeBottomSheetComponent, type CodeSheetData } from './code-bottom-sheet.component';
import { OverlaysModule } from '~/core/dialogs/overlays.module';
import type { CodeSnippet } from '~/core/models/code-snippet';

@Injectable({ providedIn: 'root' })
export class CodeSheetService {
  /** The root's own lacks the client's defaults. */
  private readonly sheets = createEnvironmentInjector(
    [importProvidersFrom(OverlaysModule)],
    inject(EnvironmentInjector),
  ).get(MatBottomSheet);

  /** The sheet is dismissed with the snippet to attach, or with nothing. */
  openBottomSheet(model?: CodeSnippet | null, canEdit = false, usedCharacters = 0) {
    return this.sheets.open<CodeBottomSheetComponent, CodeSheetData, CodeSnippet>(CodeBottomSheetComponent, {
      data: { canEdit, model, usedCharacters },
      panelClass: 'zel-bottom-sheet',
    });
  }
}
