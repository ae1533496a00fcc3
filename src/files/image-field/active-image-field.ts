import { Injectable, signal } from '@angular/core';

/** All image fields share one slice. It speaks of the field that was used last; the others show their own values. */
@Injectable({ providedIn: 'root' })
export class ActiveImageField {
  readonly current = signal<object | null>(null);
}
