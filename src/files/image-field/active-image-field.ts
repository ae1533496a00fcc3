import { Injectable, signal } from '@angular/core';

/** The image field that was used last. All image fields share one store slice, which only this field may use. */
@Injectable({ providedIn: 'root' })
export class ActiveImageField {
  readonly current = signal<object | null>(null);
}
