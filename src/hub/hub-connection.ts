import { HttpTransportType, HubConnectionBuilder, type IHttpConnectionOptions, LogLevel } from '@microsoft/signalr';
import { firstValueFrom, mergeMap, timeout, timer } from 'rxjs';
import { fromFetch } from 'rxjs/fetch';
import { BuildConfiguration } from '~/core/build/build-configuration';

/** How long, in milliseconds, a server may keep silent before the attempt counts as failed. */
const patience = 6_000;

/** Browsers let a new attempt wait for one that hangs, so nothing may hang for long. */
class ImpatientWebSocket extends WebSocket {
  constructor(url: string | URL, protocols?: string | string[]) {
    super(url, protocols);
    const limit = setTimeout(() => this.close(), patience);
    this.addEventListener('message', () => clearTimeout(limit), { once: true });
    this.addEventListener('close', () => clearTimeout(limit), { once: true });
  }
}

/**
 * Fails unless the server answers an ordinary request. Browsers hold back a page's sockets for seconds
 * after several have failed, so none should be tried while the server is away.
 */
export async function findServer() {
  const ask = () =>
    fromFetch(`${BuildConfiguration.serverOrigin}/api/ApplicationVersion`, { mode: 'no-cors', cache: 'no-store' });
  const answer = timer(0, 2_000).pipe(mergeMap(ask), timeout({ first: patience }));
  const { status } = await firstValueFrom(answer);
  if (status >= 500) throw new Error(`The server is not ready (${status})`);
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
