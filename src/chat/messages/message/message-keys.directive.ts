import { Directive, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';

const steps: Record<string, number | undefined> = { ArrowUp: -1, ArrowDown: 1 };

/**
 * On a focusable list of messages: the arrows walk through them, beginning with the lowest in view. Were each a stop of
 * Tab, there would be no way past a long history.
 */
@Directive({ selector: '[messageKeys]' })
export class MessageKeysDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    fromEvent<KeyboardEvent>(this.list, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe(press => this.walk(press));
  }

  private walk(press: KeyboardEvent) {
    const step = steps[press.key];
    if (!step || press.altKey || press.ctrlKey || press.metaKey || press.shiftKey) return;
    const messages = [...this.list.querySelectorAll<HTMLElement>('zel-chat-message')];
    const place = messages.indexOf(press.target as HTMLElement);
    if (place < 0 && press.target !== this.list) return;
    const next = place < 0 ? this.lowestInView(messages) : messages[place + step];
    if (!next) return;
    press.preventDefault();
    next.focus({ preventScroll: true });
    next.scrollIntoView({ block: 'nearest' });
  }

  private lowestInView(messages: HTMLElement[]) {
    const { bottom } = this.list.getBoundingClientRect();
    return messages.findLast(message => message.getBoundingClientRect().top < bottom);
  }
}
