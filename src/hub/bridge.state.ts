import { Injectable, inject } from '@angular/core';
import { Action, State } from '@ngxs/store';
import { BridgeStart } from './bridge.actions';
import { LiveUpdates } from '~/native/live-updates';

@State({ name: 'bridgeState', defaults: {} })
@Injectable()
export class BridgeState {
  private readonly liveUpdates = inject(LiveUpdates);

  @Action(BridgeStart)
  start() {
    return this.liveUpdates.start();
  }
}
