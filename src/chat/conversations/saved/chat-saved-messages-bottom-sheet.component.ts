import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';

@Component({
  selector: 'chat-saved-messages-bottom-sheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatSavedMessagesBottomSheetComponent {
  static open(sheets: MatBottomSheet) {
    return sheets.open(ChatSavedMessagesBottomSheetComponent, { panelClass: 'zel-bottom-sheet' }).afterDismissed();
  }
}
