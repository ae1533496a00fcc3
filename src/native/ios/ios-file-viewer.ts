import { Injectable, inject } from '@angular/core';
import { PhoneFileViewer } from '../phone/phone-file-viewer';
import { FILE_OPENER_PLUGIN, PHOTO_VIEWER_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class IosFileViewer extends PhoneFileViewer {
  readonly opensFilesOnDevice = true;
  readonly opensVideosOnDevice = true;
  readonly opensOfficeOnDevice = true;

  private readonly photos = inject(PHOTO_VIEWER_PLUGIN);
  private readonly files = inject(FILE_OPENER_PLUGIN);

  showPhoto(src: string, title: string) {
    this.photos.show(src, title);
  }

  async openInAnotherApp(path: string, mimeType: string) {
    return this.files.open(path, mimeType);
  }
}
