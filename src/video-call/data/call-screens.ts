import { Injectable, Injector, inject } from '@angular/core';
import { from } from 'rxjs';
import type { Notice, ShownNotice } from './incoming/notice';

const loadNotices = () => import('../notices/notice-toasts');
const loadWindow = () => import('../window/video-call.component');

/** The slices' way to what people see of calls. */
@Injectable({ providedIn: 'root' })
export class CallScreens {
  private readonly injector = inject(Injector);

  /** An updated server no longer has the files of this page's version. */
  fetchAhead() {
    Promise.all([loadNotices(), loadWindow()]).catch(() => undefined);
  }

  async notices(): Promise<{ show(notice: Notice): ShownNotice }> {
    const { NoticeToasts } = await loadNotices();
    return this.injector.get(NoticeToasts);
  }

  /** Comes before the call, which nobody would see without it. */
  window() {
    return from(loadWindow());
  }
}
