import { Directive, ElementRef, inject } from '@angular/core';

/** Keeps the rows in view where they are while a list changes around them. Its rows carry `data-row`. */
@Directive({ selector: '[keepScroll]' })
export class KeepScrollDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private kept?: { row: Element; place: number };

  /** To be called before the change is drawn. */
  prepareFor() {
    const row = [...this.list.querySelectorAll('[data-row]')].find(row => this.placeOf(row) > 0);
    this.kept = row && { row, place: this.placeOf(row) };
  }

  restore() {
    const { kept } = this;
    this.reset();
    const moved = kept?.row.isConnected ? this.placeOf(kept.row) - kept.place : 0;
    if (moved) this.list.scrollTop += moved;
  }

  reset() {
    this.kept = undefined;
  }

  /** Of its lower edge: the oldest row loses its head when the page before it comes. */
  private placeOf(row: Element) {
    return row.getBoundingClientRect().bottom - this.list.getBoundingClientRect().top;
  }
}
