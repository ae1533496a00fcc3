import { DestroyRef, Directive, ElementRef, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { dispatch } from '@ngxs/store';
import { Subject, debounceTime } from 'rxjs';
import { ChatMessagesReadMessages } from '~/chat/data/chat-messages.actions';

const reportAfter = 300;

/** On a history's scrolling element: reports the unread messages that have come into view. Their rows sign up. */
@Directive({ selector: '[readTracking]' })
export class ReadTrackingDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly report = dispatch(ChatMessagesReadMessages);

  readonly isReadMessages = input(true);
  /** How much of the view's lower end does not count, in pixels. */
  readonly readMargin = input(0);
  /** The part of a message that must show; 0 is any. */
  readonly readThreshold = input(0);
  /** How long a message is drawn before it can count as seen, in milliseconds. */
  readonly readDelay = input(0);

  private observer?: IntersectionObserver;
  private seen = new Set<string>();
  private readonly sightings = new Subject<void>();

  constructor() {
    this.sightings.pipe(debounceTime(reportAfter), takeUntilDestroyed()).subscribe(() => {
      this.report(this.seen);
      this.seen = new Set();
    });
    inject(DestroyRef).onDestroy(() => this.observer?.disconnect());
  }

  /** The element's id names the message. Answers with what ends the watch. */
  watch(element: HTMLElement) {
    if (!this.isReadMessages()) return () => undefined;
    const observer = (this.observer ??= new IntersectionObserver(entries => this.note(entries), {
      root: this.list,
      rootMargin: `0px 0px ${-this.readMargin()}px 0px`,
      threshold: this.readThreshold(),
    }));
    const start = setTimeout(() => observer.observe(element), this.readDelay());
    return () => {
      clearTimeout(start);
      observer.unobserve(element);
    };
  }

  private note(entries: IntersectionObserverEntry[]) {
    for (const { target, isIntersecting } of entries) {
      if (!isIntersecting) continue;
      this.observer?.unobserve(target);
      this.seen.add(target.id);
      this.sightings.next();
    }
  }
}
