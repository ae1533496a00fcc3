import { ElementRef, inject } from '@angular/core';
import type { EditPage } from './edit-page';

/**
 * Returns the page, but reports its changes only while it is in the document. A page whose constructor has thrown is
 * never destroyed, so it would otherwise ask for confirmation forever.
 */
export function withoutChangesWhileDetached(page: EditPage): EditPage {
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true })?.nativeElement;
  const isDetached = () => !!host && !host.isConnected;
  return {
    haveChanges: () => !isDetached() && page.haveChanges(),
    isSaving: () => !!page.isSaving?.(),
  };
}
