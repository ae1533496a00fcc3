import { Directive, computed, input, output } from '@angular/core';
import { catchError, of } from 'rxjs';
import { injectInlineSvg } from './inline-svg';
import { PictureSourceDirective } from './picture-source.directive';

/** The server's paths are shorter: from here on it is a picture's data, or a file on the device. */
const localSourceLength = 60;

/** Shows a picture of a message or of the viewer. It stays until the next is known: an upload doesn't blink. */
@Directive({
  selector: 'img[ngqv-img]',
  host: {
    '[attr.crossorigin]': 'crossOrigin()',
    '[attr.src]': 'path()',
    '[attr.width]': 'hasSize() ? width() : null',
    '[attr.height]': 'hasSize() ? height() : null',
    '(load)': 'loading.emit(false)',
    '(error)': 'reportFailure($event); loading.emit(false)',
  },
})
export class NgqvImgDirective extends PictureSourceDirective {
  readonly isSvg = input(false);

  /** False again when the picture shows, or has failed. */
  readonly loading = output<boolean>();
  readonly loadError = output<unknown>();

  protected readonly hasSize = computed(() => !!this.width() && !!this.height());
  private readonly inlineSvg = injectInlineSvg(this.isSvg);

  protected onStart(source: string) {
    if (source) this.loading.emit(true);
  }

  protected onFailure(cause: unknown) {
    this.loadError.emit(cause);
  }

  protected resolve(source: string) {
    const address = source && source.length < localSourceLength ? this.fullSrc(source) : of(source);
    return address.pipe(
      catchError(failure => {
        this.reportFailure(failure);
        return of(source);
      }),
      this.inlineSvg,
    );
  }

  /** Two sources may have one address, and the element would not load that again. */
  protected override setupElement(path: string) {
    if (path && path === this.path()) this.loading.emit(false);
    super.setupElement(path);
  }
}
