import { Injectable, Injector, inject } from '@angular/core';
import type { OverlayRef } from '@angular/cdk/overlay';

const loadRefreshPageMessage = () => import('./refresh-page-message.component');

@Injectable({ providedIn: 'root' })
export class RefreshPageMessageService {
  private readonly injector = inject(Injector);
  private overlay?: OverlayRef;

  /**
   * Loads the JavaScript file with the message in advance. After an update, the server no longer has the files of this
   * version.
   */
  preloadRefreshMessage() {
    loadRefreshPageMessage().catch(() => undefined);
  }

  /** Opens the message about a new version, and closes an earlier message that is still open. */
  async openDialog() {
    const { openRefreshPageMessage } = await loadRefreshPageMessage();
    this.closeDialog();
    this.overlay = openRefreshPageMessage(this.injector);
  }

  closeDialog() {
    this.overlay?.dispose();
    this.overlay = undefined;
  }
}
