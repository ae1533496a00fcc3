import type { Observable } from 'rxjs';

export interface OpenedPush {
  notification: {
    data: {
      notificationType: string;
      /** JSON text with the field `RouteParameters`. */
      routeParams?: string;
      [field: string]: unknown;
    };
  };
}

/** Taps on push notifications. */
export abstract class PushOpens {
  abstract opened(): Observable<OpenedPush>;
}
