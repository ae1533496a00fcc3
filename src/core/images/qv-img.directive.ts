import { Directive, input } from '@angular/core';
import { BaseImageDirective } from './base-image.directive';
import { injectInlineSvg } from './inline-svg';

/** Shows a picture in an image element. A listener for `load` also hears the element's own event. */
@Directive({
  selector: 'img[qv-img]',
  host: {
    '[attr.crossorigin]': 'crossOrigin()',
    '[attr.src]': 'path()',
    '(load)': 'onLoad($event)',
    '(error)': 'reportFailure()',
  },
})
export class QvImgDirective extends BaseImageDirective {
  readonly isSvg = input(false);

  private readonly inlineSvg = injectInlineSvg(this.isSvg);

  /** Without an event it is the directive's own output: the picture is still to come. */
  protected onLoad(event: Event | void) {
    if (event) this.isOnItsWay.set(false);
  }

  protected override resolve(source: string) {
    return super.resolve(source).pipe(this.inlineSvg);
  }
}
