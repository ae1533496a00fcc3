import { Directive } from '@angular/core';

const controls = 'input, button, a[href]';

/** Lets the keyboard walk through a table of which only the rows in view exist. */
@Directive({
  selector: 'ngx-datatable[zelRowKeys]',
  host: {
    '(focusin)': 'showNeighbours($event)',
    '(keydown.arrowdown)': 'move($event, "nextElementSibling")',
    '(keydown.arrowup)': 'move($event, "previousElementSibling")',
    '(keydown.space)': 'sort($event)',
  },
})
export class RowKeysDirective {
  /** The rows above and below are drawn before the next key asks for them. */
  protected showNeighbours({ target }: Event) {
    if (!(target instanceof HTMLElement) || !target.matches(':focus-visible')) return;
    target.closest('datatable-body-row')?.scrollIntoView({ block: 'nearest' });
  }

  protected move(event: Event, side: 'nextElementSibling' | 'previousElementSibling') {
    const control = event.target as HTMLElement;
    const row = control.closest('datatable-row-wrapper');
    if (!row || !control.matches(controls)) return;
    event.preventDefault();
    const place = Array.from(row.querySelectorAll(controls)).indexOf(control);
    row[side]?.querySelectorAll<HTMLElement>(controls)[place]?.focus({ preventScroll: true });
  }

  protected sort(event: Event) {
    const cell = event.target as HTMLElement;
    if (!cell.matches('datatable-header-cell')) return;
    event.preventDefault();
    cell.querySelector<HTMLElement>('.heading')?.click();
  }
}
