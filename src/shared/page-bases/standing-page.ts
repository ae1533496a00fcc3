import { ElementRef, inject } from '@angular/core';
import type { EditPage } from './page-loss';

/** One that broke while it was being made never reaches the document, isn't destroyed either, and has no changes. */
export function standingPage(page: EditPage): EditPage {
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true })?.nativeElement;
  return {
    haveChanges: () => (!host || host.isConnected) && page.haveChanges(),
    isSaving: () => !!page.isSaving?.(),
  };
}
