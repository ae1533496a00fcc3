import { Directive, ElementRef, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, merge } from 'rxjs';

const restingSpace = 16;
/** From here on a pull loads, and the list follows the finger more slowly. */
const fullPull = 60;

/** A pull down at the top of a list, as a finger's way to ask for what came before. */
@Directive({ selector: '[touchWheel]' })
export class TouchWheelDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly isLoading = input(false);
  readonly touchWheelUp = output<TouchEvent>();

  private touchedAt?: number;
  private pulledFrom?: number;
  private pull = 0;

  constructor() {
    fromEvent<TouchEvent>(this.list, 'touchstart', { passive: true })
      .pipe(takeUntilDestroyed())
      .subscribe(({ touches }) => (this.touchedAt = touches[0]?.clientY));
    fromEvent<TouchEvent>(this.list, 'touchmove', { passive: false })
      .pipe(takeUntilDestroyed())
      .subscribe(move => this.follow(move));
    merge(fromEvent<TouchEvent>(window, 'touchend'), fromEvent<TouchEvent>(window, 'touchcancel'))
      .pipe(takeUntilDestroyed())
      .subscribe(end => this.release(end));
  }

  private follow(move: TouchEvent) {
    const y = move.touches[0]?.clientY;
    if (y === undefined || this.touchedAt === undefined || y < this.touchedAt || this.list.scrollTop !== 0) return;
    if (move.cancelable) move.preventDefault();
    this.pulledFrom ??= y;
    this.pull = y - this.pulledFrom;
    const space = restingSpace + this.pull;
    this.list.style.paddingTop = `${space < fullPull ? space : fullPull + (space - fullPull) / 3}px`;
    this.list.style.transition = 'none';
  }

  private release(end: TouchEvent) {
    const isFull = this.pull > fullPull;
    this.touchedAt = this.pulledFrom = undefined;
    this.pull = 0;
    this.list.style.paddingTop = this.list.style.transition = '';
    if (isFull && end.type === 'touchend' && !this.isLoading()) this.touchWheelUp.emit(end);
  }
}
