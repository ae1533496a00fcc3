import { Directive, ElementRef, inject } from '@angular/core';

/** Makes links or buttons that the Tab key passes by one stop of it; arrow keys lead from one to the next. */
@Directive({
  selector: '[zelTabStop]',
  host: {
    tabindex: '0',
    '(focus)': 'enter()',
    '(focusin)': 'element.tabIndex = -1',
    '(focusout)': 'element.tabIndex = 0',
    '(keydown)': 'move($event)',
  },
})
export class TabStopDirective {
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected enter() {
    const entries = this.entries();
    (entries.find(entry => entry.ariaCurrent) ?? entries[0])?.focus();
  }

  protected move(event: KeyboardEvent) {
    const entries = this.entries();
    const next = nextIndex(event, entries.indexOf(document.activeElement as HTMLElement), entries.length);
    if (next === undefined) return;
    event.preventDefault();
    entries.at(next)?.focus();
  }

  protected entries() {
    return [...this.element.querySelectorAll<HTMLElement>('a, button:enabled')];
  }
}

function nextIndex({ key, altKey, ctrlKey, metaKey }: KeyboardEvent, index: number, count: number) {
  if (altKey || ctrlKey || metaKey) return undefined;
  if (key === 'ArrowDown' || key === 'ArrowRight') return (index + 1) % count;
  if (key === 'ArrowUp' || key === 'ArrowLeft') return index - 1;
  if (key === 'Home') return 0;
  return key === 'End' ? -1 : undefined;
}
