import { Injectable, signal } from '@angular/core';

/** The image field that was used last. Only this field uses the store slice that all image fields share. */
@Injectable({ providedIn: 'root' })
export class ActiveImageField {
  readonly current = signal<object | null>(null);
}
