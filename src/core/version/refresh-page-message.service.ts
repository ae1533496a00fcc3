import { Injectable, Injector, inject } from '@angular/core';
import type { OverlayRef } from '@angular/cdk/overlay';

const loadMessage = () => import('./refresh-page-message.component');

@Injectable({ providedIn: 'root' })
export class RefreshPageMessageService {
  private readonly injector = inject(Injector);
  private overlay?: OverlayRef;

  /** To be called early: an updated server no longer has the files of this page's version. */
  prepare() {
    loadMessage().catch(() => undefined);
  }

  /** Takes the place of a message that is still open. */
  async openDialog() {
    const { openRefreshPageMessage } = await loadMessage();
    this.closeDialog();
    this.overlay = openRefreshPageMessage(this.injector);
  }

  closeDialog() {
    this.overlay?.dispose();
    this.overlay = undefined;
  }
}
