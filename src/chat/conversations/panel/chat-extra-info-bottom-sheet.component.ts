import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { Contact } from '~/core/models/contact';

export interface ExtraInfoData {
  isChatPrivate: boolean;
  systemMessageUsers: Contact[];
  systemMessageSidenavTitle: string;
}

@Component({
  selector: 'chat-extra-info-bottom-sheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatExtraInfoBottomSheetComponent {
  readonly closeSideNav = output();

  static open(sheets: MatBottomSheet, data: ExtraInfoData) {
    return sheets.open(ChatExtraInfoBottomSheetComponent, { data, panelClass: 'zel-bottom-sheet' });
  }
}
