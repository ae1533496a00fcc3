import type { MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { type Observable, merge, take } from 'rxjs';

/** At the press: the sheet takes its time to go, and what it saves needn't wait for that. */
export function answerOf<Result>(sheet: MatBottomSheetRef<{ readonly saved: Observable<Result> }, Result>) {
  return merge(sheet.instance.saved, sheet.afterDismissed()).pipe(take(1));
}
