import { Directive } from '@angular/core';

const controls = 'input, button, a[href]';
const rows = 'datatable-row-wrapper';

/** Lets the keyboard walk through a table of which only the rows in view exist. */
@Directive({
  selector: 'ngx-datatable[zelRowKeys]',
  host: {
    '(focusin)': 'showNeighbours($event)',
    '(keydown.arrowdown)': 'move($event, "nextElementSibling")',
    '(keydown.arrowup)': 'move($event, "previousElementSibling")',
    '(keydown.pagedown)': 'turnPage($event, -1, "start")',
    '(keydown.pageup)': 'turnPage($event, 0, "end")',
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
    passFocus(event, row => row[side]);
  }

  /** The last or first drawn row takes the focus and goes to the opposite edge. */
  protected turnPage(event: Event, place: 0 | -1, block: 'start' | 'end') {
    const drawn = (row: Element) => Array.from(row.parentElement?.querySelectorAll(rows) ?? []);
    passFocus(event, row => drawn(row).at(place))
      ?.closest('datatable-body-row')
      ?.scrollIntoView({ block });
  }

  protected sort(event: Event) {
    const cell = event.target as HTMLElement;
    if (!cell.matches('datatable-header-cell')) return;
    event.preventDefault();
    cell.querySelector<HTMLElement>('.heading')?.click();
  }
}

/** Hands the focus from a row's control to the same control of another row, and gives that control. */
function passFocus(event: Event, otherRow: (row: Element) => Element | null | undefined) {
  const control = event.target as HTMLElement;
  const row = control.closest(rows);
  if (!row || !control.matches(controls)) return undefined;
  event.preventDefault();
  const place = Array.from(row.querySelectorAll(controls)).indexOf(control);
  const next = otherRow(row)?.querySelectorAll<HTMLElement>(controls)[place];
  next?.focus({ preventScroll: true });
  return next;
}
