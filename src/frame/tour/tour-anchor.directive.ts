import { type AfterViewInit, Directive, ElementRef, type OnDestroy, inject, input } from '@angular/core';
import type { TourAnchor } from './data/tour-anchor';
import { TourService } from './data/tour.service';

type Anchor = TourAnchor | null | undefined;

/** Marks an element next to which the guided tour shows one or several cards. */
@Directive({ selector: '[tourAnchor]' })
export class TourAnchorDirective implements AfterViewInit, OnDestroy {
  private readonly tour = inject(TourService);
  private readonly anchorTarget = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private registered: TourAnchor[] = [];

  readonly tourAnchor = input.required<Anchor | Anchor[]>();

  ngAfterViewInit() {
    this.registered = [this.tourAnchor()]
      .flat()
      .filter(anchor => !!anchor)
      .map(anchor => ({ ...anchor, anchorTarget: this.anchorTarget }));
    this.registered.forEach(anchor => this.tour.registerAnchor(anchor));
  }

  ngOnDestroy() {
    this.registered.forEach(anchor => this.tour.closeAnchor(anchor));
  }
}
