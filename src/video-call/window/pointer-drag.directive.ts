import { Directive, ElementRef, inject, input, output } from '@angular/core';
import type { Shift } from './window-box';

/** Follows a press until its release, also across a frame. Buttons inside the element stay buttons. */
@Directive({
  selector: '[zelPointerDrag]',
  host: {
    '(pointerdown)': 'begin($event)',
    '(pointermove)': 'follow($event)',
    '(pointerup)': 'end($event)',
    '(pointercancel)': 'end($event)',
    '(lostpointercapture)': 'end($event)',
  },
})
export class PointerDragDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly isEnabled = input.required<boolean>({ alias: 'zelPointerDrag' });
  readonly dragging = output<boolean>();
  /** The way from where the press began. */
  readonly dragged = output<Shift>();

  private press?: PointerEvent;

  protected begin(event: PointerEvent) {
    if (!this.isEnabled() || this.press || event.button !== 0 || (event.target as Element).closest('button')) return;
    event.preventDefault();
    this.element.setPointerCapture(event.pointerId);
    this.press = event;
    this.dragging.emit(true);
  }

  protected follow(event: PointerEvent) {
    if (event.pointerId !== this.press?.pointerId) return;
    const haveButtonsChanged = event.button !== -1;
    if (haveButtonsChanged) this.end(event);
    else this.dragged.emit({ x: event.clientX - this.press.clientX, y: event.clientY - this.press.clientY });
  }

  protected end({ pointerId }: PointerEvent) {
    if (pointerId !== this.press?.pointerId) return;
    this.press = undefined;
    if (this.element.hasPointerCapture(pointerId)) this.element.releasePointerCapture(pointerId);
    this.dragging.emit(false);
  }
}
