import { HttpTransportType, HubConnectionBuilder, type IHttpConnectionOptions, LogLevel } from '@microsoft/signalr';
import { serverPatience } from './server-search.service';
import { BuildConfiguration } from '~/core/build/build-configuration';

/** Browsers let a new attempt wait for one that hangs, so nothing may hang for long. */
class ImpatientWebSocket extends WebSocket {
  constructor(url: string | URL, protocols?: string | string[]) {
    super(url, protocols);
    const limit = setTimeout(() => this.close(), serverPatience);
    this.addEventListener('message', () => clearTimeout(limit), { once: true });
    this.addEventListener('close', () => clearTimeout(limit), { once: true });
  }
}

export function createHubConnection(accessTokenFactory?: () => Promise<string>) {
  const options: IHttpConnectionOptions & { WebSocket: typeof WebSocket } = {
    transport: HttpTransportType.WebSockets,
    skipNegotiation: true,
    accessTokenFactory,
    WebSocket: ImpatientWebSocket,
  };
  return new HubConnectionBuilder()
    .withUrl(`${BuildConfiguration.serverOrigin}/zelhub`, options)
    .configureLogging(BuildConfiguration.environment.production ? LogLevel.None : LogLevel.Trace)
    .build();
}
