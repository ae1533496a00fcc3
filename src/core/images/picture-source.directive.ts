import { Directive, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { type Observable, from, switchMap } from 'rxjs';
import { FileService } from './file.service';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import { crossOriginOf, isServerCall } from '~/core/sanitiser/server-address';
import { AppLifecycle } from '~/native/app-lifecycle';

/** What all picture directives do alike: one load for each source, which ends with the next one or the element. */
@Directive()
export abstract class PictureSourceDirective {
  protected readonly fileService = inject(FileService);
  private readonly lifecycle = inject(AppLifecycle);

  readonly srcValue = input<string | null>();
  /** With both, the server's thumbnail of that size is enough. */
  readonly width = input<number | null>();
  readonly height = input<number | null>();

  /** What the element shows. */
  protected readonly path = signal<string | null>(null);
  protected readonly crossOrigin = computed(() => crossOriginOf(this.path()));
  private readonly source = computed(() => withoutCall(this.srcValue() ?? ''), {
    equal: (former, next) => this.isSamePicture(former, next),
  });
  private hasFailed = false;

  constructor() {
    effect(onCleanup => {
      const source = this.source();
      const load = untracked(() => this.start(source));
      onCleanup(() => load.unsubscribe());
    });
  }

  protected isSamePicture(former: string, next: string) {
    return former === next;
  }

  protected abstract onStart(source: string): void;

  protected abstract onFailure(cause: unknown): void;

  /** Gives the address to show, if there is one; never fails. */
  protected abstract resolve(source: string): Observable<string>;

  protected fullSrc(source: string) {
    return from(this.fileService.getFullSrc(source, this.width(), this.height()));
  }

  /** Once for each load: an address that could not be resolved mostly fails in the element as well. */
  protected reportFailure(cause?: unknown) {
    if (this.hasFailed) return;
    this.hasFailed = true;
    this.onFailure(cause);
  }

  protected resetElementSrc() {
    this.path.set(null);
  }

  protected setupElement(path: string) {
    this.path.set(path || null);
  }

  private start(source: string) {
    this.hasFailed = false;
    this.onStart(source);
    return from(this.lifecycle.ready())
      .pipe(switchMap(() => this.resolve(source)))
      .subscribe(path => this.setupElement(path));
  }
}

/** A call of the server's in place of a picture fails like one that is broken. */
function withoutCall(source: string) {
  return isServerCall(FileUrlHelper.withServerOrigin(source)) ? 'data:,' : source;
}
