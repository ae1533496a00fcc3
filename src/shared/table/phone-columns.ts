import { BreakpointObserver } from '@angular/cdk/layout';
import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

/** What a column of either table says of a phone, where it has no room beside the others. */
export interface PhonePlace {
  name: string;
  /** The column below which it stands there, in the same row. */
  below?: string;
  /** It is left out. */
  wideOnly?: boolean;
}

/** The columns that stand side by side, each with those below it. */
export function stackColumns<Column extends PhonePlace>(columns: readonly Column[], isPhone: boolean) {
  const isAbreast = ({ below, wideOnly }: Column) => !isPhone || (!below && !wideOnly);
  const lower = isPhone ? columns.filter(({ below, wideOnly }) => below && !wideOnly) : [];
  return columns
    .filter(isAbreast)
    .map(column => ({ ...column, lower: lower.filter(({ below }) => below === column.name) }));
}

export function injectIsPhone() {
  const screen = inject(BreakpointObserver).observe('(width < 600px)');
  return toSignal(screen.pipe(map(({ matches }) => matches)), { initialValue: false });
}
