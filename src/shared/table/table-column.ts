import type { PhonePlace } from './phone-columns';
import { compareNames } from '~/core/helpers/compare-names';

export interface TableColumn<Row> extends PhonePlace {
  /** "row": controls on a line of their own, below the whole row. */
  below?: string;
  /** Key of its heading. */
  header: string;
  /** The heading is only read out. */
  isHeaderHidden?: boolean;
  /** The least that it needs, in pixels; below the sum of these the table scrolls sideways. */
  width: number;
  /** Its share of the room that is left: 1 unless given, 0 for none. */
  grow?: number;
  /** What it sorts by, and what its cells show unless a `zelCell` draws them. Without it the column doesn't sort. */
  text?: (row: Row) => string | null | undefined;
  /**
   * "name": tells screen readers whose row it is. "opener": a name that also opens its row by keyboard. "quiet" is a look.
   * "controls": a click there doesn't open the row.
   */
  kind?: 'opener' | 'name' | 'quiet' | 'controls';
}

/** Equal rows keep their order. */
export function sortRows<Row>(rows: readonly Row[], text: TableColumn<Row>['text'], isAscending: boolean) {
  if (!text) return rows;
  const direction = isAscending ? 1 : -1;
  return rows
    .map(row => ({ row, key: text(row) }))
    .sort((a, b) => compareNames(a.key, b.key) * direction)
    .map(({ row }) => row);
}

export function selectAllState(rows: readonly { id: number }[], selectedIds: ReadonlySet<number>) {
  const count = rows.filter(({ id }) => selectedIds.has(id)).length;
  return !count ? 'none' : count < rows.length ? 'some' : 'all';
}
