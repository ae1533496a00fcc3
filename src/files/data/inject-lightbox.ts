import type { OverlayRef } from '@angular/cdk/overlay';
import { DestroyRef, inject } from '@angular/core';
import type { LightboxDialogData } from './lightbox-dialog-data';
import { OverlayDialogService } from './overlay-dialog.service';
import { Failures } from '~/core/api/failures';

/**
 * Gives the function that opens the viewer, in an area that imports `LightboxModule`. It answers with the overlay, to
 * be disposed of for closing it, or with nothing when the viewer's code didn't arrive, or not until the caller was gone.
 */
export function injectLightbox() {
  const overlays = inject(OverlayDialogService);
  const failures = inject(Failures);
  const caller = inject(DestroyRef);
  let opening: Promise<OverlayRef | undefined> | undefined;

  const open = async (data: LightboxDialogData) => {
    const viewer = await import('../viewer/lightbox-media-dialog.component').catch(failure => failures.tell(failure));
    if (!viewer || caller.destroyed) return undefined;
    const config = {
      panelClass: ['lightbox-media', 'page-layer'],
      width: '100%',
      height: '100%',
      disposeOnNavigation: true,
      data,
    };
    return overlays.open(viewer.LightboxMediaDialogComponent, config);
  };

  // A second click while the code is on its way opens no second viewer.
  return (data: LightboxDialogData) => (opening ??= open(data).finally(() => (opening = undefined)));
}
