import { Injectable, Injector, inject } from '@angular/core';
import { from } from 'rxjs';
import type { Notice, ShownNotice } from './incoming/notice';

const importNoticeToasts = () => import('../notices/notice-toasts');
const importCallWindow = () => import('../window/video-call.component');

/** Loads the code of the call window and of the notifications about calls. */
@Injectable({ providedIn: 'root' })
export class CallScreens {
  private readonly injector = inject(Injector);

  /** Loads the code for calls in advance, because the server no longer has these files after an update. */
  preloadCallCode() {
    Promise.all([importNoticeToasts(), importCallWindow()]).catch(() => undefined);
  }

  async loadNoticeToasts(): Promise<{ showNoticeToast(notice: Notice): ShownNotice }> {
    const { NoticeToasts } = await importNoticeToasts();
    return this.injector.get(NoticeToasts);
  }

  /** Must be completed before a call is started, because the call would be invisible without its window. */
  loadCallWindow() {
    return from(importCallWindow());
  }
}
