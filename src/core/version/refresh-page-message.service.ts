import { Injectable, Injector, inject } from '@angular/core';
import type { OverlayRef } from '@angular/cdk/overlay';

@Injectable({ providedIn: 'root' })
export class RefreshPageMessageService {
  private readonly injector = inject(Injector);
  private overlay?: OverlayRef;

  /** Takes the place of a message that is still open. */
  async openDialog() {
    const { openRefreshPageMessage } = await import('./refresh-page-message.component');
    this.closeDialog();
    this.overlay = openRefreshPageMessage(this.injector);
  }

  closeDialog() {
    this.overlay?.dispose();
    this.overlay = undefined;
  }
}
