import { Injectable, inject } from '@angular/core';
import { unwrapPluginReply } from '../phone/unwrap-plugin-reply';
import { QvFileManager } from '../plugins/qv-file-manager';
import { BRIDGE_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class AndroidQvFileManager extends QvFileManager {
  private readonly plugin = inject(BRIDGE_PLUGIN);

  override download(url: string, name?: string, mimeType?: string) {
    return this.plugin.download({ url, name, mimeType });
  }

  override downloadWithoutNotifications(url: string) {
    return unwrapPluginReply(this.plugin.downloadWithoutNotifications({ url }));
  }
}
