import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  type OnDestroy,
  ViewEncapsulation,
  computed,
  effect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { EMPTY, catchError } from 'rxjs';
import type { PdfPage } from './pdf-document';

/** The picture of one page, and its words over it. */
@Component({
  selector: 'zel-pdf-page',
  template: '<div #text class="textLayer"></div>',
  styleUrl: './pdf-page.component.scss',
  // Canvas and words are not made by the template.
  encapsulation: ViewEncapsulation.None,
  host: { '[style.--total-scale-factor]': 'textScale()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfPageComponent implements OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly page = input.required<PdfPage>();
  /** In pixels. */
  readonly width = input.required<number>();
  readonly rendered = output();
  readonly failed = output<unknown>();

  protected readonly textScale = computed(() => (this.width() / this.page().width) * this.page().userUnit);
  private readonly text = viewChild.required<ElementRef<HTMLElement>>('text');
  private canvas?: HTMLCanvasElement;

  constructor() {
    effect(onCleanup => {
      const drawing = this.page()
        .draw(this.width())
        .subscribe({ next: canvas => this.show(canvas), error: failure => this.failed.emit(failure) });
      onCleanup(() => drawing.unsubscribe());
    });
    effect(onCleanup => {
      // A page whose words can't be read is still good to look at.
      const writing = this.page()
        .writeText(this.text().nativeElement)
        .pipe(catchError(() => EMPTY))
        .subscribe();
      onCleanup(() => writing.unsubscribe());
    });
  }

  ngOnDestroy() {
    this.dropCanvas();
    this.page().release();
  }

  /** After a zoom the former picture stays, stretched, until this one takes its place. */
  private show(canvas: HTMLCanvasElement) {
    this.dropCanvas();
    this.canvas = canvas;
    this.element.prepend(canvas);
    this.rendered.emit();
  }

  private dropCanvas() {
    if (!this.canvas) return;
    this.canvas.remove();
    // Safari keeps the memory of a canvas for as long as it has a size.
    this.canvas.width = this.canvas.height = 0;
  }
}
