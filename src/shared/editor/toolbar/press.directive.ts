import { Directive, output } from '@angular/core';

/**
 * Emits as soon as the mouse button is pressed, before the editor loses the focus. For keyboards and screen readers, it
 * emits on the click.
 */
@Directive({
  selector: '[zelPress]',
  host: {
    '(mousedown)': 'emitMousePress($event)',
    '(click)': 'emitPressWithoutMouse($event)',
  },
})
export class PressDirective {
  readonly zelPress = output<MouseEvent>();

  /**
   * Whether the last "mousedown" event came from a mouse. Screen readers send this event with `detail` 0 before their
   * click.
   */
  private isMousePress = false;

  protected emitMousePress(event: MouseEvent) {
    this.isMousePress = event.detail > 0;
    if (this.isMousePress && event.button === 0) this.zelPress.emit(event);
  }

  protected emitPressWithoutMouse(event: MouseEvent) {
    const isMouseClick = event.detail > 0 && this.isMousePress;
    if (!isMouseClick) this.zelPress.emit(event);
  }
}
