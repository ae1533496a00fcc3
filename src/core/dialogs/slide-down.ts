import { NoopScrollStrategy } from '@angular/cdk/overlay';
import type { DialogPosition } from '@angular/material/dialog';
import type { DialogOpener } from './dialog-opener';
import { takeFocus } from './take-focus';

/** Opens dialogs that slide down to their place from above the window, and up again when they close. */
export function slideDownTo(place: DialogPosition): DialogOpener {
  const above = { ...place, top: '-100vh' };
  return (dialog, component, config) => {
    const ref = dialog.open(component, {
      ...takeFocus(),
      ...config,
      panelClass: ['profile-dialog', config?.panelClass ?? []].flat(),
      scrollStrategy: new NoopScrollStrategy(),
      position: above,
      width: undefined,
      maxWidth: undefined,
      enterAnimationDuration: 50,
      exitAnimationDuration: 400,
    });
    ref.afterOpened().subscribe(() => ref.updatePosition(place));
    ref.beforeClosed().subscribe(() => ref.updatePosition(above));
    return ref;
  };
}
