import { inject } from '@angular/core';
import type { LightboxDialogData } from './lightbox-dialog-data';
import { OverlayDialogService } from './overlay-dialog.service';
import { injectOpener } from '~/core/dialogs/inject-opener';

/**
 * Gives the function that opens the viewer, in an area that imports `LightboxModule`. It answers with the overlay, to
 * be disposed of for closing it, or with nothing when none has opened.
 */
export function injectLightbox() {
  const overlays = inject(OverlayDialogService);
  return injectOpener(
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
