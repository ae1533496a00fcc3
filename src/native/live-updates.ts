import type { Observable } from 'rxjs';

/** Brings in what a phone's own side reports; a browser hears it all from the hub. */
export abstract class LiveUpdates {
  abstract start(): Observable<unknown>;
}
