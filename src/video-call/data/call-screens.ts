import { Injectable, Injector, inject } from '@angular/core';
import { from } from 'rxjs';
import type { Notice, ShownNotice } from './incoming/notice';
import { AppConstants } from '~/core/build/app-constants';
import { FirstPage } from '~/core/start/first-page';

const loadNotices = () => import('../notices/notice-toasts');
const loadWindow = () => import('../window/video-call.component');

/** The slices' way to what people see of calls. */
@Injectable({ providedIn: 'root' })
export class CallScreens {
  private readonly injector = inject(Injector);

  constructor() {
    if (AppConstants.isNative) return;
    // An updated server no longer has the files of this page's version.
    inject(FirstPage).afterwards(() => void Promise.all([loadNotices(), loadWindow()]).catch(() => undefined));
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
