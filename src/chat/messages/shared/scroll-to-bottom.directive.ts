import { Directive, ElementRef, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime, filter, fromEvent, startWith, timer } from 'rxjs';
import { AppConstants } from '~/core/build/app-constants';

const pause = 300;
const firstScrollAfter = 100;

/** Keeps the end of a list in view, and what stood at the view's lower edge there when the window is resized. */
@Directive({ selector: '[scrollToBottom]' })
export class ScrollToBottomDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly enabled = input(false);

  private formerHeight = 0;
  private lowerEdge = 0;

  constructor() {
    fromEvent(this.list, 'scroll', { passive: true })
      .pipe(startWith(null), debounceTime(pause), takeUntilDestroyed())
      .subscribe(() => this.noteLowerEdge());
    if (!AppConstants.isAndroid) {
      fromEvent(window, 'resize', { passive: true })
        .pipe(debounceTime(pause), takeUntilDestroyed())
        .subscribe(() => this.scrollToLastVisible());
    }
    timer(firstScrollAfter)
      .pipe(
        filter(() => this.enabled()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.scrollToBottom());
  }

  scrollToBottom() {
    this.list.scrollTop = this.list.scrollHeight;
    this.noteLowerEdge();
  }

  /** Goes to the end when the content has grown, and always while enabled. */
  checkRequiredScroll() {
    const height = this.list.scrollHeight;
    if (height > this.formerHeight || this.enabled()) this.scrollToBottom();
    this.formerHeight = height;
  }

  scrollToLastVisible() {
    this.list.scrollTop = this.lowerEdge - this.list.clientHeight;
  }

  private noteLowerEdge() {
    this.lowerEdge = this.list.scrollTop + this.list.clientHeight;
  }
}
