import {
  DestroyRef,
  Directive,
  ElementRef,
  type OnInit,
  type Signal,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NEVER, type Observable } from 'rxjs';
import {
  type Measures,
  type Placement,
  type Point,
  atRest,
  centred,
  limited,
  moved,
  origin,
  overflows,
  swipedOut,
  zoomedAt,
} from './placement';

type Gesture = 'swipe' | 'pinch' | 'horizontal-swipe' | 'vertical-swipe' | 'touchend';
type Notice = 'touchstart' | 'double-tap' | 'zoom-in' | 'zoom-out' | 'swipedOutRight' | 'swipedOutLeft';

export interface PinchZoomEvent extends Partial<Placement> {
  type: Gesture | Notice;
}

const doubleTapTime = 200;
/** A swipe along one axis shows its direction after so many moves. */
const undecidedMoves = 3;

/** Zooms and moves a picture by mouse and fingers. While they move, nothing but one transform is written. */
@Directive({
  host: {
    '[class.movable]': 'isMovable()',
    '[class.held]': 'draggingMode()',
    '(mousedown)': 'onMouseDown($event)',
    '(window:mousemove)': 'onMouseMove($event)',
    '(window:mouseup)': 'onMouseUp()',
    '(touchstart)': 'onTouchStart($event)',
    '(touchmove)': 'onTouchMove($event)',
    '(touchend)': 'onTouchEnd($event)',
    '(touchcancel)': 'endGesture($event)',
  },
})
export abstract class PinchZoomComponent implements OnInit {
  private readonly parentElement = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);

  readonly scale = input(1);
  readonly minScale = input.required<number>();
  readonly maxScale = input.required<number>();
  readonly doubleTap = input(true);
  readonly transitionDuration = input(200);
  /** For a picture that overflows even at rest. */
  readonly linearHorizontalSwipe = input(false);
  readonly linearVerticalSwipe = input(false);
  readonly setZoom = input<Observable<number>>(NEVER);
  readonly setZoomInstant = input<Observable<number>>(NEVER);
  readonly events = output<PinchZoomEvent>();
  /** The scale, whenever the picture has settled. */
  readonly toggleZoom = output<number>();

  /** Follows `isDragging` whenever the picture has settled. */
  readonly isMovable = signal(false);

  /** What is transformed, and the tag of the picture in it. */
  protected abstract readonly content: Signal<ElementRef<HTMLElement>>;
  protected abstract readonly elementType: keyof HTMLElementTagNameMap;
  protected readonly draggingMode = signal(false);

  private placement = atRest;
  /** Where the picture last settled: a gesture counts from there. */
  private committed = atRest;
  /** After "touchend" the fingers that are left do nothing. */
  private eventType?: Gesture;
  private start = origin;
  private initialDistance = 0;
  private moveCount = 0;
  private lastTap = -Infinity;

  constructor() {
    effect(() => {
      const scale = this.scale();
      if (scale !== this.committed.scale) untracked(() => this.onScaleInstant(scale));
    });
  }

  /** Whether the picture is larger than its frame. */
  get isDragging() {
    return overflows(this.placement.scale, this.measure());
  }

  ngOnInit() {
    const untilDestroyed = takeUntilDestroyed<number>(this.destroyRef);
    untilDestroyed(this.setZoom()).subscribe(scale => this.onScale(scale));
    untilDestroyed(this.setZoomInstant()).subscribe(scale => this.onScaleInstant(scale));
  }

  /** For the keys, which can't drag. */
  moveBy(distance: Point) {
    this.settle(moved(this.committed, origin, distance));
  }

  protected onMouseDown(event: MouseEvent) {
    this.start = this.pointOf(event);
    this.draggingMode.set(event.button === 0 && this.isDragging);
  }

  protected onMouseMove(event: MouseEvent) {
    if (!this.draggingMode()) return;
    event.preventDefault();
    this.follow('swipe', limited(moved(this.committed, this.start, this.pointOf(event)), this.measure()));
  }

  protected onMouseUp() {
    if (!this.draggingMode()) return;
    this.draggingMode.set(false);
    this.committed = this.placement;
    this.eventType = undefined;
  }

  /** A second finger turns a drag into a pinch: the two never land at the same instant. */
  protected onTouchStart({ touches }: TouchEvent) {
    this.events.emit({ type: 'touchstart' });
    if (touches.length > 2) return;
    this.committed = this.placement;
    this.eventType = touches.length === 2 ? 'pinch' : undefined;
    [this.start, this.initialDistance] = this.spanOf(touches);
  }

  protected onTouchMove(event: TouchEvent) {
    const [point, distance] = this.spanOf(event.touches);
    if (this.eventType === 'pinch') this.handlePinch(distance);
    else if (this.eventType === 'touchend' || !this.isDragging) return;
    else if (this.placement.scale > 1) this.follow('swipe', moved(this.committed, this.start, point));
    else this.handleLinearSwipe(point);
    if (this.eventType && event.cancelable) event.preventDefault();
  }

  protected onTouchEnd(event: TouchEvent) {
    this.events.emit({ type: 'touchend', scale: this.placement.scale });
    if (!this.eventType && this.doubleTapDetection(event)) {
      this.onToggleZoom();
      return this.events.emit({ type: 'double-tap' });
    }
    const wasDragged = !event.touches.length && this.eventType !== 'pinch' && this.isDragging;
    const way = wasDragged && swipedOut(this.placement, this.measure().frame);
    this.endGesture(event);
    if (way) this.events.emit({ type: way });
  }

  protected endGesture({ touches }: TouchEvent) {
    this.moveCount = 0;
    this.eventType = touches.length ? 'touchend' : undefined;
    this.settle(this.placement);
  }

  private handlePinch(distance: number) {
    const scale = (this.committed.scale * distance) / this.initialDistance;
    if (!(scale >= this.minScale() && scale <= this.maxScale())) return;
    this.follow('pinch', zoomedAt(this.committed, scale, this.start));
  }

  private handleLinearSwipe(point: Point) {
    if (++this.moveCount <= undecidedMoves) return;
    const type = this.eventType ?? this.getLinearSwipeType(point);
    const placement = moved(this.committed, this.start, point);
    if (type) this.follow(type, { ...placement, [type === 'horizontal-swipe' ? 'moveY' : 'moveX']: 0 });
  }

  private getLinearSwipeType({ x, y }: Point) {
    const isVertical = 3 * Math.abs(y - this.start.y) > Math.abs(x - this.start.x);
    if (isVertical) return this.linearVerticalSwipe() ? 'vertical-swipe' : undefined;
    return this.linearHorizontalSwipe() ? 'horizontal-swipe' : undefined;
  }

  /** Two quick swipes are no double tap, although they move nothing. */
  private doubleTapDetection({ timeStamp, changedTouches }: TouchEvent) {
    const { x, y } = this.pointOf(changedTouches[0]);
    if (!this.doubleTap() || Math.hypot(x - this.start.x, y - this.start.y) > 24) return false;
    const isDouble = timeStamp - this.lastTap < doubleTapTime;
    if (!isDouble) this.lastTap = timeStamp;
    return isDouble;
  }

  /** From rest to twice the size, and from anywhere else back. */
  private onToggleZoom() {
    const isAtRest = this.committed.scale === 1;
    this.settle(isAtRest ? centred(2, this.measure().frame) : atRest);
    this.events.emit({ type: isAtRest ? 'zoom-in' : 'zoom-out' });
  }

  private onScale(scale: number) {
    this.settle(zoomedAt(this.committed, scale, origin));
  }

  private onScaleInstant(scale: number) {
    this.settle(centred(scale, this.measure().frame), 0);
  }

  private follow(type: Gesture, placement: Placement) {
    this.eventType = type;
    this.transformElement(placement, 0);
    this.events.emit({ type, ...placement });
  }

  private settle(placement: Placement, duration = this.transitionDuration()) {
    this.committed = limited(placement, this.measure());
    this.transformElement(this.committed, duration);
    this.isMovable.set(this.isDragging);
    this.toggleZoom.emit(placement.scale);
  }

  private transformElement(placement: Placement, duration: number) {
    const { scale, moveX, moveY } = (this.placement = placement);
    const { style } = this.content().nativeElement;
    style.transition = `transform ${duration}ms ease-out`;
    style.transform = `matrix(${scale}, 0, 0, ${scale}, ${moveX}, ${moveY})`;
  }

  private measure(): Measures {
    const sizeOf = (element: HTMLElement | null) => ({
      width: element?.offsetWidth ?? 0,
      height: element?.offsetHeight ?? 0,
    });
    return { frame: sizeOf(this.parentElement), picture: sizeOf(this.parentElement.querySelector(this.elementType)) };
  }

  private pointOf({ clientX, clientY }: MouseEvent | Touch): Point {
    const { left, top } = this.parentElement.getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  }

  /** The middle between the first two fingers, and how far apart they are. */
  private spanOf(touches: TouchList): [Point, number] {
    const [first, second] = [touches[0], touches[1] ?? touches[0]].map(touch => this.pointOf(touch));
    const middle = { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 };
    return [middle, Math.hypot(first.x - second.x, first.y - second.y)];
  }
}
