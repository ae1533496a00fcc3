import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { type Size, penWidth } from './drawing-surface';
import { type DrawnLine, paintLines } from './drawn-lines';

/** Shows lines over a picture, in no more pixels than the screen has: a pen that writes into a photo itself lags. */
@Component({
  selector: 'canvas[zel-drawing-layer]',
  template: '',
  styles: `
    :host {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
    }

    :host(.writable) {
      cursor: crosshair;
      touch-action: none;
      user-select: none;
    }
  `,
  host: {
    '[class.writable]': 'isWritable()',
    '(pointerdown)': 'begin($event)',
    '(lostpointercapture)': 'release($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DrawingLayerComponent {
  private readonly canvas = inject<ElementRef<HTMLCanvasElement>>(ElementRef).nativeElement;
  private readonly context = this.canvas.getContext('2d')!;

  /** The size in which the lines are counted. */
  readonly surface = input.required<Size>();
  readonly lines = input.required<readonly DrawnLine[]>();
  readonly color = input.required<string>();
  readonly isWritable = input(true);
  readonly drawn = output<DrawnLine>();

  private readonly shownWidth = signal(0);
  private line?: { pointerId: number; color: string; width: number; points: [x: number, y: number][] };

  constructor() {
    const observer = new ResizeObserver(() => this.shownWidth.set(this.canvas.clientWidth));
    observer.observe(this.canvas);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    // Among the host's listeners it would have the page checked at every move.
    this.canvas.addEventListener('pointermove', event => this.draw(event));
    afterRenderEffect(() => this.redraw());
  }

  /** A line under way ends here, wherever the pointer is. */
  end() {
    const { line } = this;
    this.line = undefined;
    if (!line || line.points.length < 2) return;
    const { color, width, points } = line;
    this.drawn.emit({ color, width, points });
  }

  protected begin(event: PointerEvent) {
    if (!this.isWritable() || this.line || event.button) return;
    this.canvas.setPointerCapture(event.pointerId);
    const width = penWidth(this.surface().width / this.shownWidth());
    this.line = { pointerId: event.pointerId, color: this.color(), width, points: [this.pointOf(event)] };
  }

  /** Another finger or a resting hand ends nothing. */
  protected release({ pointerId }: PointerEvent) {
    if (pointerId === this.line?.pointerId) this.end();
  }

  private draw(event: PointerEvent) {
    const { line } = this;
    if (event.pointerId !== line?.pointerId) return;
    const formerEnd = line.points.length - 1;
    line.points.push(...movesIn(event).map(move => this.pointOf(move)));
    paintLines(this.context, [{ ...line, points: line.points.slice(formerEnd) }]);
  }

  private redraw() {
    if (!this.shownWidth()) return;
    const { canvas, context, line } = this;
    const surface = this.surface();
    canvas.width = Math.round(canvas.clientWidth * devicePixelRatio);
    canvas.height = Math.round(canvas.clientHeight * devicePixelRatio);
    context.scale(canvas.width / surface.width, canvas.height / surface.height);
    paintLines(context, line ? [...this.lines(), line] : this.lines());
  }

  private pointOf({ clientX, clientY }: PointerEvent): [x: number, y: number] {
    const { left, top, width } = this.canvas.getBoundingClientRect();
    const inPicture = (distance: number) => Math.round((distance * this.surface().width * 10) / width) / 10;
    return [inPicture(clientX - left), inPicture(clientY - top)];
  }
}

/** A quick finger moves several times between two frames. Not every browser tells. */
function movesIn(event: PointerEvent) {
  const moves = event.getCoalescedEvents?.() ?? [];
  return moves.length ? moves : [event];
}
