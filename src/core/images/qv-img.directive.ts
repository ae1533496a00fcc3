import { Directive, computed, effect, input, output } from '@angular/core';
import { imageAddress } from './image-address';

/** Shows one of the server's pictures, or any other, in an image element. Its `load` event is the element's own. */
@Directive({
  selector: 'img[qv-img]',
  host: { '[attr.src]': 'address()', '(error)': 'loadError.emit()' },
})
export class QvImgDirective {
  readonly srcValue = input<string | null>();
  readonly width = input(0);
  readonly height = input(0);

  readonly loading = output();
  readonly loadError = output();

  protected readonly address = computed(() => imageAddress(this.srcValue(), this.width(), this.height()));

  constructor() {
    effect(() => {
      if (this.address()) this.loading.emit();
    });
  }
}
