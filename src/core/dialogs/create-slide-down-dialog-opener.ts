import { NoopScrollStrategy } from '@angular/cdk/overlay';
import type { DialogPosition } from '@angular/material/dialog';
import type { DialogOpener } from './dialog-opener';
import { getDialogFocusOptions } from './get-dialog-focus-options';

/**
 * Returns a function that opens dialogs at `place`. They slide down from above the window, and up again when they
 * close.
 */
export function createSlideDownDialogOpener(place: DialogPosition): DialogOpener {
  const hiddenPosition = { ...place, top: '-100vh' };
  return (dialog, component, config) => {
    const ref = dialog.open(component, {
      ...getDialogFocusOptions(),
      ...config,
      panelClass: ['profile-dialog', config?.panelClass ?? []].flat(),
      scrollStrategy: new NoopScrollStrategy(),
      position: hiddenPosition,
      width: undefined,
      maxWidth: undefined,
      enterAnimationDuration: 50,
      exitAnimationDuration: 400,
    });
    ref.afterOpened().subscribe(() => ref.updatePosition(place));
    ref.beforeClosed().subscribe(() => ref.updatePosition(hiddenPosition));
    return ref;
  };
}
