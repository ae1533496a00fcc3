import { InjectionToken, Injector, inject } from '@angular/core';
import type { HubConnection } from '@microsoft/signalr';
import { ServerSearchService } from './server-search.service';
import { PlatformCapabilities } from '~/native/platform-capabilities';
import { TokenService } from '~/native/token-service';

export type Connection = Pick<
  HubConnection,
  'state' | 'start' | 'stop' | 'send' | 'on' | 'off' | 'onclose' | 'onreconnecting' | 'onreconnected'
>;

/** Makes a connection that is not open yet. The library behind it comes with the first one. */
export const HUB_CONNECTOR = new InjectionToken<() => Promise<Connection>>('hub-connector', {
  providedIn: 'root',
  factory: () => {
    const injector = inject(Injector);
    const getToken = PlatformCapabilities.signsInThroughPhone ? () => injector.get(TokenService).getToken() : undefined;
    let isFirst = true;
    return async () => {
      const { createHubConnection } = await import('./hub-connection');
      if (!isFirst) await injector.get(ServerSearchService).findServer();
      isFirst = false;
      return createHubConnection(getToken);
    };
  },
});
