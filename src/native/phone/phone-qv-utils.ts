import { Injectable, inject } from '@angular/core';
import { unwrapPluginReply } from './unwrap-plugin-reply';
import { QvUtils } from '../plugins/qv-utils';
import { BRIDGE_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class PhoneQvUtils extends QvUtils {
  private readonly plugin = inject(BRIDGE_PLUGIN);

  override async baseUrl() {
    return (await this.plugin.baseUrl()).value;
  }

  override getToken() {
    return unwrapPluginReply(this.plugin.getToken());
  }
}
