import { ElementRef, afterNextRender, inject } from '@angular/core';

/** Names the dialog around the calling component: the kit only takes a fixed name, from whoever opens the sheet. */
export function nameSheet(attribute: 'aria-label' | 'aria-labelledby', value: string) {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  afterNextRender(() => element.closest('[role=dialog]')?.setAttribute(attribute, value));
}
