import type { Observable } from 'rxjs';

export abstract class AppLifecycle {
  /** The client may start to work. */
  abstract ready(): Promise<void>;
  /** The phone's shell has started; never settles where there is none. */
  abstract deviceReady(): Promise<void>;
  abstract paused(): Observable<Event>;
  abstract resumed(): Observable<Event>;
  /** The network is there again. */
  abstract online(): Observable<unknown>;
  abstract backButton(): Observable<Event>;
  abstract exitApp(): void;
  abstract clearBadge(): void;
}
