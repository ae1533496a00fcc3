import { Directive, output } from '@angular/core';

/** The mouse going down on a button, before it can move the focus; or Enter or Space, which count no clicks. */
@Directive({
  selector: '[zelPress]',
  host: {
    '(mousedown)': 'report($event, $event.detail > 0 && $event.button === 0)',
    '(click)': 'report($event, $event.detail === 0)',
  },
})
export class PressDirective {
  readonly zelPress = output<MouseEvent>();

  protected report(event: MouseEvent, isPress: boolean) {
    if (isPress) this.zelPress.emit(event);
  }
}
