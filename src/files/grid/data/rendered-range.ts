import type { ListRange } from '@angular/cdk/collections';

/** Sizes are in pixels. */
export interface GridGeometry {
  /** Of a row. */
  itemSize: number;
  minBufferPx: number;
  maxBufferPx: number;
  /** What is scrolled above the first row. */
  offset: number;
  /** Items in a row. */
  count: number;
}

export interface ScrollPlace {
  scrollOffset: number;
  viewportSize: number;
  dataLength: number;
}

/** Rendered beyond the buffers, so that a grid is drawn in steps and not with every row. */
const spareRows = 4;
/** What one frame adds; a screen of tiles at once would keep the page from answering. */
const tilesInStep = 12;

/** A last row that isn't full counts in part: the rendered block itself makes room for the rest of it. */
export function contentSize(dataLength: number, { count, itemSize, offset }: GridGeometry) {
  return (dataLength / count) * itemSize + offset;
}

/** With the buffers; the first can be negative. */
export function visibleRows({ scrollOffset, viewportSize }: ScrollPlace, geometry: GridGeometry) {
  const { offset, minBufferPx, maxBufferPx } = geometry;
  const height = geometry.itemSize || 1;
  return {
    firstVisibleIndex: Math.floor((scrollOffset - offset - minBufferPx) / height),
    lastVisibleIndex: Math.ceil((scrollOffset + viewportSize + maxBufferPx - offset) / height),
  };
}

export function wantedRange(rendered: ListRange, place: ScrollPlace, geometry: GridGeometry): ListRange {
  const { count } = geometry;
  const range = count > 1 ? gridRange(place, geometry) : listRange(rendered, place, geometry);
  const end = Math.max(0, Math.min(range.end, place.dataLength));
  return { start: Math.max(0, Math.min(range.start, end - (end % count))), end };
}

/** Small steps are left out, but never the last one to either end: those rows would stay blank. */
export function isWorthRendering(wanted: ListRange, rendered: ListRange, dataLength: number, count: number) {
  const step = count > 1 ? 0.9 * spareRows * count : 1;
  const hasMoved = (edge: keyof ListRange, limit: number) =>
    Math.abs(wanted[edge] - rendered[edge]) >= (wanted[edge] === limit ? 1 : step);
  return hasMoved('start', 0) || hasMoved('end', dataLength);
}

/** The part of the wanted range to render now: a few rows more than there were, the visible ones first. */
export function nextStep(wanted: ListRange, rendered: ListRange, place: ScrollPlace, geometry: GridGeometry) {
  const { count } = geometry;
  const within = (index: number) => Math.min(Math.max(index, wanted.start), wanted.end);
  const { firstVisibleIndex, lastVisibleIndex } = visibleRows(place, { ...geometry, minBufferPx: 0, maxBufferPx: 0 });
  const [first, last] = [within(firstVisibleIndex * count), within(lastVisibleIndex * count)];
  const kept = rendered.end < first || rendered.start > last ? { start: first, end: first } : rendered;
  const start = within(Math.floor(kept.start / count) * count);
  const end = within(Math.ceil(kept.end / count) * count);
  const step = Math.ceil(tilesInStep / count) * count;
  const growsUp = end >= last && (start > first || end === wanted.end);
  return growsUp ? { start: within(start - step), end } : { start, end: within(end + step) };
}

function gridRange(place: ScrollPlace, geometry: GridGeometry): ListRange {
  const { firstVisibleIndex, lastVisibleIndex } = visibleRows(place, geometry);
  const { count } = geometry;
  return { start: (firstVisibleIndex - spareRows) * count, end: (lastVisibleIndex + spareRows) * count };
}

function listRange({ start, end }: ListRange, place: ScrollPlace, geometry: GridGeometry): ListRange {
  const { scrollOffset, viewportSize, dataLength } = place;
  const { minBufferPx, maxBufferPx } = geometry;
  const height = geometry.itemSize || 1;
  const first = visibleRows(place, geometry).firstVisibleIndex;
  const above = scrollOffset - start * height;
  if (above < minBufferPx && start !== 0) {
    return {
      start: start - Math.ceil((maxBufferPx - above) / height),
      end: Math.ceil((scrollOffset + viewportSize + minBufferPx) / height),
    };
  }
  const below = end * height - (scrollOffset + viewportSize);
  if (below >= minBufferPx || end === dataLength) return { start, end };
  return { start: Math.floor(first - minBufferPx / height), end: end + Math.ceil((maxBufferPx - below) / height) };
}
