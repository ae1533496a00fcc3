import { Directive, computed, output, signal } from '@angular/core';
import { catchError, of, tap } from 'rxjs';
import { PictureSourceDirective } from './picture-source.directive';
import { FileUrlPatternHelper } from '~/core/helpers/file-url-pattern.helper';

const placeholder = '/api/File/Preview/0';

/** Shows one of the server's pictures, or any other. A phone that can't get its copy shows the placeholder. */
@Directive({ host: { '[style.background-color]': 'fill()' } })
export abstract class BaseImageDirective extends PictureSourceDirective {
  readonly loading = output();
  /** The address is known. */
  readonly load = output();
  readonly loadError = output();

  protected readonly isOnItsWay = signal(false);
  protected readonly fill = computed(() => (this.isOnItsWay() ? 'var(--hairline)' : null));

  /** Another size of a file is no other picture. */
  protected override isSamePicture(former: string, next: string) {
    const fileOf = (source: string) => FileUrlPatternHelper.getCanonicalPath(source) ?? source;
    return fileOf(former) === fileOf(next);
  }

  protected onStart(source: string) {
    this.isOnItsWay.set(!!source);
    this.resetElementSrc();
    this.loading.emit();
  }

  protected onFailure() {
    this.isOnItsWay.set(false);
    this.loadError.emit();
  }

  protected resolve(source: string) {
    const address = /\/api\/File\//i.test(source) ? this.fileOrPlaceholder(source) : of(source);
    return address.pipe(tap(() => this.load.emit()));
  }

  private fileOrPlaceholder(source: string) {
    return this.fullSrc(source).pipe(
      catchError(() => this.fullSrc(placeholder)),
      catchError(() => {
        this.reportFailure();
        return of(placeholder);
      }),
    );
  }
}
