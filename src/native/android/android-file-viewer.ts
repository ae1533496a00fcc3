import { Injectable, inject } from '@angular/core';
import { PhoneFileViewer } from '../phone/phone-file-viewer';
import { BRIDGE_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class AndroidFileViewer extends PhoneFileViewer {
  readonly opensFilesOnDevice = true;
  readonly opensVideosOnDevice = false;
  readonly opensOfficeOnDevice = false;

  private readonly plugin = inject(BRIDGE_PLUGIN);

  showPhoto(src: string, title: string) {
    this.plugin.showPhoto({ src, title }).catch(() => undefined);
  }

  openInAnotherApp(path: string, mimeType: string) {
    return this.plugin.openFile({ path, mimeType });
  }
}
