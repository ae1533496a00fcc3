import { Observable } from 'rxjs';
import type { ListenerHandle } from './shell-plugins';

/** A plug-in's events; its listener is in place as long as somebody follows them. */
export function pluginEvents<Event>(addListener: (listener: (event: Event) => void) => Promise<ListenerHandle>) {
  return new Observable<Event>(subscriber => {
    const handle = addListener(event => subscriber.next(event)).catch(() => undefined);
    return () => handle.then(listener => listener?.remove());
  });
}
