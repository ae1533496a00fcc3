import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';

@Component({ selector: 'chat-attachments-bottom-sheet', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class ChatAttachmentsBottomSheetComponent {
  static open(sheets: MatBottomSheet) {
    return sheets.open(ChatAttachmentsBottomSheetComponent, { panelClass: 'zel-bottom-sheet' }).afterDismissed();
  }
}
