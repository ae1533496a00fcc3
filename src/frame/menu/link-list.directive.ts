import { Directive, ElementRef, inject, signal } from '@angular/core';

/** Makes a list of links one stop of the Tab key; arrow keys lead from link to link. */
@Directive({
  selector: '[zelLinkList]',
  host: {
    '[tabindex]': 'hasFocus() ? -1 : 0',
    '(focus)': 'enter()',
    '(focusin)': 'hasFocus.set(true)',
    '(focusout)': 'hasFocus.set(false)',
    '(keydown)': 'move($event)',
  },
})
export class LinkListDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly hasFocus = signal(false);

  protected enter() {
    const links = this.links();
    (links.find(link => link.ariaCurrent) ?? links[0])?.focus();
  }

  protected move(event: KeyboardEvent) {
    const links = this.links();
    const next = nextIndex(event, links.indexOf(document.activeElement as HTMLElement), links.length);
    if (next === undefined) return;
    event.preventDefault();
    links.at(next)?.focus();
  }

  private links() {
    return [...this.element.querySelectorAll<HTMLElement>('a')];
  }
}

function nextIndex({ key, altKey, ctrlKey, metaKey }: KeyboardEvent, index: number, count: number) {
  if (altKey || ctrlKey || metaKey) return undefined;
  if (key === 'ArrowDown' || key === 'ArrowRight') return (index + 1) % count;
  if (key === 'ArrowUp' || key === 'ArrowLeft') return index - 1;
  if (key === 'Home') return 0;
  return key === 'End' ? -1 : undefined;
}
