import { Injectable, inject } from '@angular/core';
import { DeviceLocation } from '../device-location';
import { GEOLOCATION_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class IosDeviceLocation extends DeviceLocation {
  private readonly plugin = inject(GEOLOCATION_PLUGIN);

  async currentPosition() {
    return this.plugin.getCurrentPosition();
  }
}
