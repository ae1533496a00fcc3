import { inject } from '@angular/core';
import type { LightboxDialogData } from './lightbox-dialog-data';
import { OverlayDialogService } from './overlay-dialog.service';
import { injectLazyDialogOpener } from '~/core/dialogs/inject-lazy-dialog-opener';

/**
 * Returns a function that opens the file viewer. The function resolves with the viewer's overlay, whose `dispose()`
 * closes the viewer, or with undefined if the viewer couldn't be opened. Import `LightboxModule` where you call this.
 */
export function injectLightboxOpener() {
  const overlays = inject(OverlayDialogService);
  return injectLazyDialogOpener(
    () => import('../viewer/lightbox-media-dialog.component'),
    ({ LightboxMediaDialogComponent }, data: LightboxDialogData) =>
      overlays.open(LightboxMediaDialogComponent, {
        panelClass: ['lightbox-media', 'page-layer'],
        width: '100%',
        height: '100%',
        disposeOnNavigation: true,
        data,
      }),
  );
}
