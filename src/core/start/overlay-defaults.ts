import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { InjectionToken } from '@angular/core';
import { MAT_BOTTOM_SHEET_DEFAULT_OPTIONS, MatBottomSheetConfig } from '@angular/material/bottom-sheet';

/*
 * What AppModule would provide if naming these tokens there didn't bring the overlays into the first download.
 * Whatever opens the first overlay of a page loads this file before.
 */
setDefault(OVERLAY_DEFAULT_CONFIG, () => ({ usePopover: false }));
setDefault(MAT_BOTTOM_SHEET_DEFAULT_OPTIONS, () => Object.assign(new MatBottomSheetConfig(), { autoFocus: 'dialog' }));

/** Gives a library's token the factory that it was made without, so that the root injector finds a value for it. */
function setDefault<Value>(token: InjectionToken<Value>, factory: () => Value) {
  Object.assign(token, { ɵprov: new InjectionToken(token.toString(), { factory }).ɵprov });
}
