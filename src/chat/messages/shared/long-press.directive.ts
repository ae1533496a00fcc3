import { Directive, booleanAttribute, input, output } from '@angular/core';
import { TouchBaseDirective } from './touch-base.directive';

/** From the element's top-left corner. */
export interface PressLocation {
  x: number;
  y: number;
}

/** Tells when a finger comes and goes, and where it has rested. No click follows a long press. */
@Directive({ selector: '[longPress]' })
export class LongPressDirective extends TouchBaseDirective {
  readonly isActive = input(false, { alias: 'longPress', transform: booleanAttribute });
  readonly longPressChange = output<boolean>();
  readonly longPressLocation = output<PressLocation>();

  private isDown = false;
  private isPressing = false;

  protected onTouchStart({ touches }: TouchEvent) {
    const { clientX, clientY, radiusX = 0, radiusY = 0 } = touches[0];
    this.isDown = true;
    this.longPressChange.emit(true);
    this.whenHeld(() => {
      const { left, top } = this.element.getBoundingClientRect();
      this.isPressing = true;
      this.longPressLocation.emit({ x: clientX - radiusX - left, y: clientY - radiusY - top });
    });
  }

  protected onTouchEnd(end: TouchEvent) {
    if (this.isPressing && end.cancelable) end.preventDefault();
    this.endPress();
  }

  protected endPress() {
    if (!this.isDown) return;
    this.stopTimer();
    this.isDown = this.isPressing = false;
    this.longPressChange.emit(false);
  }
}
