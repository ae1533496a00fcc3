import { Directive, ElementRef, inject } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { distinctUntilChanged } from 'rxjs';
import { ElementScrollPercentageService } from './element-scroll-percentage.service';

@Directive({ selector: '[scrollPercentage]' })
export class ScrollPercentageDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly scrollPercentage = outputFromObservable(
    inject(ElementScrollPercentageService).getScrollAsStream(this.element).pipe(distinctUntilChanged()),
  );
}
