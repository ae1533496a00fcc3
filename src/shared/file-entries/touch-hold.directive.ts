import { Directive, NgModule, type OnDestroy, output } from '@angular/core';
import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';

const holdTime = 800;

/** Tells of a finger that rests on the element. */
@Directive({
  selector: '[touch-hold]',
  host: {
    '(touchstart)': 'start()',
    '(touchmove)': 'stop()',
    '(touchend)': 'stop()',
    '(touchcancel)': 'stop()',
    '(contextmenu)': 'keepTouch($event)',
  },
})
export class TouchHoldDirective implements OnDestroy {
  readonly touchhold = output();

  private readonly isTouchDevice = AppConstants.isNative || BrowserHelper.isTouchDevice();
  private timer?: ReturnType<typeof setTimeout>;

  ngOnDestroy() {
    this.stop();
  }

  protected start() {
    this.stop();
    if (this.isTouchDevice) this.timer = setTimeout(() => this.touchhold.emit(), holdTime);
  }

  protected stop() {
    clearTimeout(this.timer);
  }

  /** The browser's own menu would end the touch before its time. */
  protected keepTouch(event: Event) {
    if (this.isTouchDevice) event.preventDefault();
  }
}

@NgModule({ imports: [TouchHoldDirective], exports: [TouchHoldDirective] })
export class TouchHoldModule {}
