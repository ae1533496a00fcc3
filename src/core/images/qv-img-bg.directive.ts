import { Directive, ElementRef, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, from, of, switchMap } from 'rxjs';
import { imageAddress } from './image-address';
import { AppLifecycle } from '~/native/app-lifecycle';

/**
 * Shows a picture as the element's background, once it has loaded. One that can't be loaded shows nothing; a
 * "pictureerror" event lets those around put something else in its place.
 */
@Directive({
  selector: '[qv-img-bg]',
  host: { style: 'background: center / contain no-repeat', '[style.background-image]': 'image()' },
})
export class QvImgBgDirective {
  private readonly lifecycle = inject(AppLifecycle);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly srcValue = input<string | null>();
  readonly width = input(0);
  readonly height = input(0);

  private readonly address = computed(() => imageAddress(this.srcValue(), this.width(), this.height()));
  private readonly loaded = toSignal(
    toObservable(this.address).pipe(
      switchMap(address => from(this.load(address)).pipe(catchError(() => this.reportFailure()))),
    ),
  );

  protected readonly image = computed(() => (this.loaded() ? `url(${JSON.stringify(this.loaded())})` : null));

  private async load(address: string | null) {
    if (!address) return null;
    await this.lifecycle.ready();
    const image = new Image();
    image.src = address;
    await image.decode();
    return address;
  }

  private reportFailure() {
    this.element.dispatchEvent(new CustomEvent('pictureerror', { bubbles: true }));
    return of(null);
  }
}
