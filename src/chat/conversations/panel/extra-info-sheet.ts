import { type Signal, inject } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { dispatch } from '@ngxs/store';
import { ChatExtraInfoBottomSheetComponent, type ExtraInfoData } from './chat-extra-info-bottom-sheet.component';
import { CloseSidenav } from '~/chat/data/chat-layout.actions';
import { showSheetWhile } from '~/core/dialogs/show-sheet-while';

/** Keeps the information panel open as a sheet while `isWanted`, and tells the store however the sheet goes away. */
export function showExtraInfoSheet(isWanted: Signal<boolean>, data: Signal<ExtraInfoData>) {
  const sheets = inject(MatBottomSheet);
  const closeSideNav = dispatch(CloseSidenav);

  showSheetWhile(isWanted, () => {
    const sheet = ChatExtraInfoBottomSheetComponent.open(sheets, data());
    sheet.instance.closeSideNav.subscribe(() => closeSideNav());
    const showing = sheet.afterDismissed().subscribe(() => closeSideNav());
    showing.add(() => sheet.dismiss());
    return showing;
  });
}
