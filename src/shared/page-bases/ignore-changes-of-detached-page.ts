import { ElementRef, inject } from '@angular/core';
import type { EditPage } from './edit-page';

/**
 * Ignores the changes of a page that isn't in the document. Otherwise a page whose constructor has failed would ask for
 * confirmation forever.
 */
export function ignoreChangesOfDetachedPage(page: EditPage): EditPage {
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true })?.nativeElement;
  const isDetached = () => !!host && !host.isConnected;
  return {
    haveChanges: () => !isDetached() && page.haveChanges(),
    isSaving: () => !!page.isSaving?.(),
  };
}
