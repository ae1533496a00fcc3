import type { MultiSelectContainer } from './multi-select-config';
import type { CellGrid } from './rubber-band';
import { TileMargins } from './tile-margins';

/**
 * Measures the grid of tiles, or the rows of a list. Returns null if no entry is rendered, because the container is
 * scrolled out of view.
 */
export function measureCellGrid(
  scroller: HTMLElement,
  scrollContainerSelector: string,
  { containerSelector, itemSelector, itemSize }: MultiSelectContainer<unknown>,
): CellGrid | null {
  const container = scroller.querySelector<HTMLElement>(`${scrollContainerSelector} ${containerSelector}`);
  if (!container) return null;
  const isList = container.matches('.mat-mdc-list-base, .rows');
  const { horizontal, vertical } = isList ? { horizontal: 0, vertical: 0 } : TileMargins;
  const item = container.querySelector(itemSelector)?.getBoundingClientRect();
  const cellWidth = itemSize?.width ?? (item && item.width + horizontal);
  const cellHeight = itemSize?.height ?? (item && item.height + vertical);
  if (!cellWidth || !cellHeight) return null;
  const { paddingLeft, paddingRight, paddingTop } = getComputedStyle(container);
  const [left, right, top] = [paddingLeft, paddingRight, paddingTop].map(parseFloat);
  // In virtual lists, the container's `top` changes while scrolling. Subtract it from `offsetTop`, otherwise the
  // measured position would change too.
  const movedBy = parseFloat(container.style.top) || 0;
  return {
    left: container.offsetLeft + left,
    top: container.offsetTop + top - movedBy,
    // The tolerance of 0.1 is for tiles that fill the whole width, and are slightly too wide because of rounding.
    columns: Math.max(1, Math.floor((container.clientWidth - left - right) / cellWidth + 0.1)),
    cellWidth,
    cellHeight,
    horizontalGap: horizontal,
    verticalGap: vertical,
  };
}
