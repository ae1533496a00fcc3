import type { MatBottomSheet } from '@angular/material/bottom-sheet';

/** The kit shows one sheet at a time, and has no public name for it. */
export function openedSheet(sheets: MatBottomSheet) {
  return sheets._openedBottomSheetRef;
}
