import { type ComponentType, Overlay, OverlayConfig, OverlayRef } from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import { Injectable, InjectionToken, Injector, inject } from '@angular/core';

export const OVERLAY_DIALOG_DATA = new InjectionToken<unknown>('overlay-dialog-data');

export type OverlayDialogConfig<Data> = OverlayConfig & { data?: Data };

/**
 * Opens a component in an overlay without a frame. `LightboxModule` provides this service in each feature, so that the
 * opened component can inject the services of that feature.
 */
@Injectable()
export class OverlayDialogService {
  private readonly overlay = inject(Overlay);
  private readonly injector = inject(Injector);

  /** Opens the component and returns its `OverlayRef`, whose `dispose()` closes the component. */
  open<Data>(component: ComponentType<unknown>, { data, ...settings }: OverlayDialogConfig<Data> = {}) {
    const overlayRef = this.overlay.create(new OverlayConfig(settings));
    const providers = [
      { provide: OverlayRef, useValue: overlayRef },
      { provide: OVERLAY_DIALOG_DATA, useValue: data ?? {} },
    ];
    overlayRef.attach(new ComponentPortal(component, null, Injector.create({ parent: this.injector, providers })));
    return overlayRef;
  }
}
