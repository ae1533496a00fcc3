import { Directive, ElementRef, inject } from '@angular/core';

const steps: Record<string, number | undefined> = { ArrowUp: -1, ArrowDown: 1, ArrowLeft: -1, ArrowRight: 1 };

/**
 * Makes a long list one stop of the Tab key. Up and down lead from one `.row` to the next, to its `data-main` button
 * where it has several; left and right lead through the buttons of a row.
 */
@Directive({
  selector: '[zelRowKeys]',
  host: { tabindex: '0', '(focus)': 'enter()', '(keydown)': 'move($event)' },
})
export class RowKeysDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** A press on the scroll bar brings the focus too, and must not scroll. */
  protected enter() {
    if (!this.list.matches(':focus-visible')) return;
    const { top } = this.list.getBoundingClientRect();
    const firstInView = this.rows().find(row => row.getBoundingClientRect().top >= top);
    this.focus(this.list.querySelector('.row:has([aria-current])') ?? firstInView);
  }

  protected move(event: KeyboardEvent) {
    if (event.key === 'Tab') return this.letPass();
    const step = steps[event.key];
    const target = event.target as HTMLButtonElement;
    const row = target.closest('.row');
    if (!step || !row || event.altKey || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
      const rows = this.rows();
      this.focus(rows[rows.indexOf(row) + step]);
    } else {
      const buttons = [...row.querySelectorAll('button')];
      buttons[buttons.indexOf(target) + step]?.focus();
    }
  }

  /** On its way back the Tab key would stop at the list itself, and be led in again. */
  private letPass() {
    this.list.tabIndex = -1;
    setTimeout(() => (this.list.tabIndex = 0));
  }

  private focus(row?: Element) {
    (row?.querySelector<HTMLElement>('[data-main]') ?? row?.querySelector('button'))?.focus({ preventScroll: true });
    row?.scrollIntoView({ block: 'nearest' });
  }

  private rows() {
    return [...this.list.querySelectorAll('.row')];
  }
}
