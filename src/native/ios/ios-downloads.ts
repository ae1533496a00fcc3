import { Injectable, inject } from '@angular/core';
import { DeviceFiles } from '../device-files';
import { FileViewer } from '../file-viewer';
import type { PhoneFileViewer } from '../phone/phone-file-viewer';
import { installedPlugin } from '../plugins/shell-plugins';
import { TokenService } from '../token-service';
import { WebDownloads } from '../web/web-downloads';
import { Failures } from '~/core/api/failures';
import { AppConstants } from '~/core/build/app-constants';

@Injectable()
export class IosDownloads extends WebDownloads {
  private readonly files = inject(DeviceFiles);
  private readonly viewer = inject(FileViewer) as PhoneFileViewer;
  private readonly tokens = inject(TokenService);
  private readonly failures = inject(Failures);

  /** Another app shows the file, and can save it wherever the person likes. */
  override async download(url: string, name?: string, mimeType = '') {
    try {
      const address = new URL(url, AppConstants.appUrl);
      const path = this.files.dataDirectory() + fileName(name || address.pathname);
      await this.files.download(address.href, path, { headers: await this.headersFor(address) });
      await this.viewer.openInAnotherApp(path, mimeType);
    } catch (failure) {
      this.failures.tell(failure, 'TOASTR_NOTIFICATION.CANT_DOWNLOAD_FILE', { keyWins: true });
    }
  }

  override canSaveToGallery() {
    return !!installedPlugin('ImageSaver');
  }

  override async saveToGallery(data: string, format: 'PNG' | 'JPG') {
    try {
      await installedPlugin('ImageSaver')!.save({ data, prefix: 'orvane_', format, quality: 100 });
      return null;
    } catch {
      throw new Error('The image was not saved');
    }
  }

  /** Nobody but the server learns the token. */
  private async headersFor({ origin }: URL) {
    const isOurs = origin === new URL(AppConstants.appUrl).origin;
    return isOurs ? { authorization: await this.tokens.getToken(), nativeApp: true } : {};
  }
}

/** Members choose the names of their files: none may lead out of the folder. */
function fileName(path: string) {
  return path.split(/[/\\]/).filter(Boolean).at(-1) ?? 'file';
}
