/** One line of a list in which headers stand alone and other items share their lines. */
export interface HeaderListRow {
  isHeader: boolean;
  /** How many items stand on the line. */
  rowCount: number;
  /** Where the first of them is in the list. */
  quantityPrevious: number;
}

/** Fills lines with up to `count` items; a header closes the line before it. */
export function layOutRows(items: readonly { isHeader?: boolean }[], count: number): HeaderListRow[] {
  const rows: HeaderListRow[] = [];
  items.forEach(({ isHeader = false }, index) => {
    const row = rows.at(-1);
    if (!isHeader && row && !row.isHeader && row.rowCount < count) row.rowCount++;
    else rows.push({ isHeader, rowCount: 1, quantityPrevious: index });
  });
  return rows;
}
