import type { Observable } from 'rxjs';

/**
 * Tells the phone's native side what happens in the app, so that the phone can store new data for use without a
 * network.
 */
export abstract class OfflineData {
  /**
   * Sends a message to the phone's native side, for example about an event from the server or about a new theme. Emits
   * when the native side has processed the message.
   */
  abstract send(method: string, args?: unknown): Observable<unknown>;
  /**
   * Returns store actions that tell the phone's native side about a change, such as 'openConversation'. The caller can
   * dispatch them together with other actions.
   */
  abstract actions(method: string, args?: unknown): object[];
  /** Tells the phone's native side about a change, such as 'setLastUpdateTime', without dispatching a store action. */
  abstract execute(method: string, args?: unknown): Observable<unknown>;
  abstract reportHubConnection(isConnected: boolean): void;
}
