import { type Signal, effect, inject, untracked } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { dispatch } from '@ngxs/store';
import { ChatExtraInfoBottomSheetComponent, type ExtraInfoData } from './chat-extra-info-bottom-sheet.component';
import { CloseSidenav } from '~/chat/data/chat-layout.actions';
import { openedSheet } from '~/core/dialogs/opened-sheet';

/** Keeps the information panel open as a sheet while `isWanted`, and tells the store however the sheet goes away. */
export function showExtraInfoSheet(isWanted: Signal<boolean>, data: Signal<ExtraInfoData>) {
  const sheets = inject(MatBottomSheet);
  const closeSideNav = dispatch(CloseSidenav);

  function toggleExtraInfoBottomSheet() {
    // The kit shows one sheet at a time, and another one may hold somebody's work.
    const other = openedSheet(sheets);
    if (other && !(other.instance instanceof ChatExtraInfoBottomSheetComponent)) {
      return other.afterDismissed().subscribe(() => closeSideNav());
    }
    const sheet = ChatExtraInfoBottomSheetComponent.open(sheets, data());
    sheet.instance.closeSideNav.subscribe(() => closeSideNav());
    const showing = sheet.afterDismissed().subscribe(() => closeSideNav());
    showing.add(() => sheet.dismiss());
    return showing;
  }

  effect(onCleanup => {
    if (!isWanted()) return;
    const showing = untracked(toggleExtraInfoBottomSheet);
    onCleanup(() => showing.unsubscribe());
  });
}
