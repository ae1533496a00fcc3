import { Directive, ElementRef, computed, inject } from '@angular/core';
import { EMPTY, catchError, filter, of, switchMap } from 'rxjs';
import { BaseImageDirective } from './base-image.directive';
import { fillWithFrame } from './framed-picture';
import { isElsewhere } from '~/core/sanitiser/server-address';

/**
 * Shows a picture as the element's background, once it has loaded. One that can't be loaded shows nothing; a
 * "pictureerror" event lets those around put something else in its place. Those of other servers fill it in a frame.
 */
@Directive({
  selector: '[qv-img-bg]',
  host: {
    style: 'background-position: center; background-size: contain; background-repeat: no-repeat',
    '[style.background-image]': 'image()',
  },
})
export class QvImgBgDirective extends BaseImageDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly isFramed = computed(() => isElsewhere(this.path() ?? ''));
  protected readonly image = computed(() => this.path() && !this.isFramed() && `url(${JSON.stringify(this.path())})`);

  constructor() {
    super();
    fillWithFrame(() => (this.isFramed() ? this.path() : null));
  }

  protected override onFailure() {
    super.onFailure();
    this.element.dispatchEvent(new CustomEvent('pictureerror', { bubbles: true }));
  }

  protected override setupElement(path: string) {
    super.setupElement(path);
    this.isOnItsWay.set(false);
  }

  /** A background doesn't tell when it fails, so the picture is tried first. */
  protected override resolve(source: string) {
    return super.resolve(source).pipe(
      filter(Boolean),
      switchMap(address => (isElsewhere(address) ? of(address) : this.fileService.loadFile(address))),
      catchError(() => {
        this.reportFailure();
        return EMPTY;
      }),
    );
  }
}
