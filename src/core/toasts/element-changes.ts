import { Observable } from 'rxjs';

/** Reports whenever elements come or go anywhere inside the given one. */
export function elementChanges(element: Element) {
  return new Observable<void>(subscriber => {
    const observer = new MutationObserver(() => subscriber.next());
    observer.observe(element, { childList: true, subtree: true });
    return () => observer.disconnect();
  });
}
