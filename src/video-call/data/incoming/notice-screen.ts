import { Injectable, Injector, inject } from '@angular/core';
import type { Notice, ShownNotice } from './notice';

/** The slices' way to the notices, which are fetched when the first one is needed. */
@Injectable({ providedIn: 'root' })
export class NoticeScreen {
  private readonly injector = inject(Injector);

  async load(): Promise<{ show(notice: Notice): ShownNotice }> {
    const { NoticeToasts } = await import('../../notices/notice-toasts');
    return this.injector.get(NoticeToasts);
  }
}
