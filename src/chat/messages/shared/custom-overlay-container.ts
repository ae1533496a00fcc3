import { OverlayContainer } from '@angular/cdk/overlay';
import { Injectable, inject } from '@angular/core';

/** Stands in for the kit's container where an overlay is to lie inside a screen, and not over the whole page. */
@Injectable({ providedIn: 'root' })
export class CustomOverlayContainer implements Pick<OverlayContainer, 'getContainerElement'> {
  private readonly page = inject(OverlayContainer);
  private custom?: HTMLElement | null;

  getContainerElement() {
    return this.custom ?? this.page.getContainerElement();
  }

  setCustomContainerElement(element?: HTMLElement | null) {
    this.custom = element;
  }

  removeCustomContainerElement() {
    this.custom = null;
  }
}
