import type { Observable } from 'rxjs';

/** Keeps a phone's own side informed of what the client does and hears. */
export abstract class OfflineData {
  /** Emits once when the phone has taken the call in. */
  abstract send(method: string, args?: unknown): Observable<unknown>;
  /** The same call as actions, for those who dispatch it together with their own. */
  abstract actions(method: string, args?: unknown): object[];
  abstract execute(method: string, args?: unknown): Observable<unknown>;
  abstract reportHubConnection(isConnected: boolean): void;
}
