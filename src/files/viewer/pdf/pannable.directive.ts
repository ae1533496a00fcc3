import {
  Directive,
  ElementRef,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';

type Offset = string | number;

/** The mouse drags this element about in its parent, which scrolls. Fingers do so by themselves. */
@Directive({
  selector: '[pannable]',
  host: {
    '[style.width]': 'contentWidth()',
    '[style.height]': 'contentHeight()',
    '[style.cursor]': 'cursor()',
    '(pointerdown)': 'grab($event)',
    '(pointermove)': 'drag($event)',
    '(lostpointercapture)': 'heldAt.set(null)',
  },
})
export class PannableDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly contentWidth = input<string>();
  readonly contentHeight = input<string>();
  /** Where the element starts: -40, "-40px" or "-2em" hide that much of it. */
  readonly pannableOffsetX = input<Offset>(0);
  readonly pannableOffsetY = input<Offset>(0);
  readonly preventPan = input(false, { transform: booleanAttribute });
  /** A drag starts only on elements of this name. */
  readonly elementType = input.required<string>();

  protected readonly heldAt = signal<{ x: number; y: number } | null>(null);
  protected readonly cursor = computed(() => {
    if (this.preventPan()) return null;
    return this.heldAt() ? 'grabbing' : 'grab';
  });

  constructor() {
    afterNextRender(() => this.moveBy(toPixels(this.pannableOffsetX()), toPixels(this.pannableOffsetY())));
  }

  protected grab(event: PointerEvent) {
    if (event.pointerType !== 'mouse' || event.button !== 0 || !this.canGrab(event.target as Element)) return;
    event.stopPropagation();
    this.element.setPointerCapture(event.pointerId);
    this.heldAt.set({ x: event.pageX, y: event.pageY });
  }

  protected drag({ pageX: x, pageY: y }: PointerEvent) {
    const origin = this.heldAt();
    if (!origin) return;
    this.moveBy(x - origin.x, y - origin.y);
    this.heldAt.set({ x, y });
  }

  private canGrab(pressed: Element) {
    return !this.preventPan() && pressed.localName === this.elementType() && !pressed.closest('.iCannotScroll');
  }

  private moveBy(x: number, y: number) {
    const parent = this.element.parentElement!;
    parent.scrollLeft -= x;
    parent.scrollTop -= y;
  }
}

function toPixels(offset: Offset) {
  const [, amount = 0, unit] = /^([+-]?\d+)(px|em)?$/.exec(String(offset)) ?? [];
  return Number(amount) * (unit === 'em' ? parseFloat(getComputedStyle(document.body).fontSize) : 1);
}
