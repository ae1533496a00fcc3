import { Injectable, inject } from '@angular/core';
import { QvDataAccess } from '../plugins/qv-data-access';
import { BRIDGE_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class PhoneQvDataAccess extends QvDataAccess {
  private readonly plugin = inject(BRIDGE_PLUGIN);

  override async api(request: object) {
    try {
      return await this.plugin.apiCall(request);
    } catch (failure) {
      throw (failure as { data?: unknown } | undefined)?.data ?? failure;
    }
  }
}
