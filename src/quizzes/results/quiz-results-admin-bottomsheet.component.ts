import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { QuizResultsAdminSheetData } from '../data/quiz-layout.actions';

/** Everybody's results, over the editor. */
@Component({
  selector: 'quiz-results-admin-bottomsheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuizResultsAdminBottomsheetComponent {
  static open(sheets: MatBottomSheet, data: QuizResultsAdminSheetData) {
    return sheets.open<QuizResultsAdminBottomsheetComponent, QuizResultsAdminSheetData>(
      QuizResultsAdminBottomsheetComponent,
      { data, panelClass: 'zel-bottom-sheet' },
    );
  }
}
