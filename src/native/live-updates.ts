import type { Observable } from 'rxjs';

/** Receives events from the phone's native side. Browsers receive all events directly from the server. */
export abstract class LiveUpdates {
  /** Starts to receive the events. Does nothing in browsers. */
  abstract start(): Observable<unknown>;
}
