import { Injectable, inject } from '@angular/core';
import { LiveUpdates } from '../live-updates';
import { Bridge } from '../plugins/bridge';

@Injectable()
export class PhoneLiveUpdates extends LiveUpdates {
  private readonly bridge = inject(Bridge);

  start() {
    return this.bridge.start();
  }
}
