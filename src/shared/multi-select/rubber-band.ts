/** In pixels of the whole scrolled content. */
export interface Point {
  x: number;
  y: number;
}

/** How a container lays out its entries; a cell is an entry with the gaps to its right and below it. */
export interface CellGrid {
  left: number;
  top: number;
  columns: number;
  cellWidth: number;
  cellHeight: number;
  horizontalGap: number;
  verticalGap: number;
}

/** The entries that the rectangle between two points touches. */
export function entriesBetween<T>(a: Point, b: Point, entries: readonly T[], grid: CellGrid): T[] {
  const isInRow = linesBetween(a.y - grid.top, b.y - grid.top, grid.cellHeight, grid.verticalGap);
  const isInColumn = linesBetween(a.x - grid.left, b.x - grid.left, grid.cellWidth, grid.horizontalGap);
  return entries.filter((_, index) => isInRow(Math.floor(index / grid.columns)) && isInColumn(index % grid.columns));
}

/** What earlier rectangles have chosen, then what the present one adds. The entry 0 is never chosen. */
export function joinSelections<T>(before: readonly T[], now: readonly T[]): T[] {
  return [...new Set([...before, ...now])].filter(entry => entry !== 0);
}

function linesBetween(a: number, b: number, size: number, gap: number) {
  const first = Math.floor((Math.min(a, b) + gap) / size);
  const last = Math.floor(Math.max(a, b) / size);
  return (line: number) => line >= first && line <= last;
}
