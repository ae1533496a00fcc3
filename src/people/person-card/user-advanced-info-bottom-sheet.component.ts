import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';

@Component({ selector: 'user-advanced-info-bottom-sheet', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class UserAdvancedInfoBottomSheetComponent {
  readonly cancelDetails = output();

  static open(sheet: MatBottomSheet, data: { detailsForm: FormGroup }) {
    return sheet.open<UserAdvancedInfoBottomSheetComponent>(this, { data });
  }
}
