import { Directive, ElementRef, inject } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { debounceTime, filter, fromEvent, share } from 'rxjs';

const pause = 300;

/** One signal for each burst of wheel turns; the last turn gives the direction. */
@Directive({ selector: '[wheel]' })
export class WheelDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly lastTurns = fromEvent<WheelEvent>(this.element, 'wheel', { passive: true }).pipe(
    debounceTime(pause),
    share(),
  );

  readonly mouseWheelUp = outputFromObservable(this.lastTurns.pipe(filter(({ deltaY }) => deltaY < 0)));
  readonly mouseWheelDown = outputFromObservable(this.lastTurns.pipe(filter(({ deltaY }) => deltaY > 0)));
}
