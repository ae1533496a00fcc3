import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { Assign } from '~/core/models/assign';

export interface AssignSheetData {
  title: string;
  approveButtonContent: string;
  icon: string;
  assigned: Assign;
}

@Component({
  selector: 'chat-user-assign-bottom-sheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatUserAssignBottomSheetComponent {
  /** Answers with the choice, or with nothing when it was not saved. */
  static open(sheets: MatBottomSheet, data: AssignSheetData) {
    return sheets
      .open<ChatUserAssignBottomSheetComponent, AssignSheetData, Assign>(ChatUserAssignBottomSheetComponent, {
        data,
        panelClass: 'zel-bottom-sheet',
      })
      .afterDismissed();
  }
}
