import type { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { HttpTransportType, HubConnectionBuilder, type IHttpConnectionOptions, LogLevel } from '@microsoft/signalr';
import { firstValueFrom, mergeMap, timeout, timer } from 'rxjs';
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
export async function findServer(http: HttpClient) {
  const ask = () =>
    http.get(`${BuildConfiguration.serverOrigin}/api/ApplicationVersion`, { headers: { 'cache-control': 'no-cache' } });
  const answer = timer(0, 2_000).pipe(mergeMap(ask), timeout({ first: patience }));
  await firstValueFrom(answer).catch((failure: Partial<HttpErrorResponse>) => {
    const isThere = failure.status && failure.status < 500;
    if (!isThere) throw failure;
  });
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
