import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { QuizBasicSettingsSheetData } from '../../data/quiz-basic-settings-sheet-data';
import type { QuizGroup } from '../../data/quiz-forms';

/** When a quiz is open, and how it is marked. It edits a copy, and answers with it when that is saved. */
@Component({
  selector: 'quiz-basic-settings-bottom-sheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuizBasicSettingsBottomSheetComponent {
  static open(sheets: MatBottomSheet, data: QuizBasicSettingsSheetData) {
    return sheets.open<QuizBasicSettingsBottomSheetComponent, QuizBasicSettingsSheetData, QuizGroup>(
      QuizBasicSettingsBottomSheetComponent,
      { data, panelClass: 'zel-bottom-sheet' },
    );
  }
}
