import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';
import type { AttachedFile } from '~/core/models/attached-file';
import { Downloads } from '~/native/downloads';

/** What screens with media need to know of the platform, and how the viewer talks to the page that opened it. */
@Injectable({ providedIn: 'root' })
export class MediaDataService {
  private readonly downloads = inject(Downloads);

  readonly applicationUrl = AppConstants.appUrl;
  readonly isAndroid = AppConstants.isAndroid;
  readonly isIos = AppConstants.isIOS;
  readonly isNative = AppConstants.isNative;
  readonly isTouchDevice = BrowserHelper.isTouchDevice();

  /** The viewer asks for a turned copy to be stored. */
  readonly saveFile = new Subject<AttachedFile>();
  /** The copy is stored under this id. */
  readonly openSavedFile = new Subject<number>();

  /** Never fails: answers whether the platform took the file. */
  downloadFile(url: string, name?: string, mimeType?: string) {
    return this.downloads.download(url, name, mimeType).then(
      () => true,
      () => false,
    );
  }
}
