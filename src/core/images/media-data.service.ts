import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';
import type { AttachedFile } from '~/core/models/attached-file';
import { Downloads } from '~/native/downloads';

/**
 * Passes rotated images from the media viewer to the page that opened it, and provides information about the platform.
 */
@Injectable({ providedIn: 'root' })
export class MediaDataService {
  private readonly downloads = inject(Downloads);

  readonly applicationUrl = AppConstants.appUrl;
  readonly isAndroid = AppConstants.isAndroid;
  readonly isIos = AppConstants.isIOS;
  readonly isNative = AppConstants.isNative;
  readonly isTouchDevice = BrowserHelper.isTouchDevice();

  /** Emits a rotated image that the page should store. */
  readonly saveFile = new Subject<AttachedFile>();
  /** Emits the id of a rotated image after the page has stored it. */
  readonly openSavedFile = new Subject<number>();

  /** Resolves to true if the platform has accepted the download, otherwise to false. Never rejects. */
  downloadFile(url: string, name?: string, mimeType?: string) {
    return this.downloads.download(url, name, mimeType).then(
      () => true,
      () => false,
    );
  }
}
