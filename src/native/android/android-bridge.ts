import { Injectable, inject } from '@angular/core';
import { defer, filter, map, merge, tap } from 'rxjs';
import { PhoneBridge } from '../phone/phone-bridge';
import { pluginEvents } from '../plugins/plugin-events';
import { NETWORK_PLUGIN } from '../plugins/plugin-tokens';
import type { BridgeEvent } from '../plugins/shell-plugins';

/** Android's own side leaves it to the shell to report the network. */
@Injectable()
export class AndroidBridge extends PhoneBridge {
  private readonly network = inject(NETWORK_PLUGIN);

  protected override bridgeEvents() {
    return merge(super.bridgeEvents(), this.networkEvents());
  }

  private networkEvents() {
    return defer(() => {
      let isConnected: boolean | undefined;
      this.network.getStatus().then(
        ({ connected }) => (isConnected ??= connected),
        () => undefined,
      );
      return pluginEvents<{ connected: boolean }>(listener =>
        this.network.addListener('networkStatusChange', listener),
      ).pipe(
        filter(({ connected }) => connected !== isConnected),
        tap(({ connected }) => (isConnected = connected)),
        map(({ connected }) => networkEvent(connected)),
      );
    });
  }
}

function networkEvent(isConnected: boolean): BridgeEvent {
  return {
    target: isConnected ? 'networkConnected' : 'networkDisconnected',
    type: 1,
    nonBlocking: true,
    arguments: {},
  };
}
