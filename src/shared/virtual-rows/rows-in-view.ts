import type { HeaderListRow } from './header-list-row';

export interface HeaderListOptions {
  /** Of a row, in pixels, as all sizes here. */
  height: number;
  /** What stands above the first row. */
  offset: number;
  /** Items on a row. */
  count: number;
  /** What is rendered beyond the visible part. */
  minBufferPx: number;
  maxBufferPx: number;
  headerList: readonly HeaderListRow[];
}

/** The first and the last row to render; null when there is none. */
export function rowsInView(scrollOffset: number, viewportSize: number, options: HeaderListOptions) {
  const { offset, count, minBufferPx, maxBufferPx, headerList } = options;
  if (!headerList.length) return null;
  const height = options.height || 1;
  const top = Math.floor((scrollOffset - offset - minBufferPx) / height);
  const bottom = Math.ceil((scrollOffset + viewportSize + maxBufferPx - offset) / height);
  const last = Math.min(bottom + count, headerList.length - 1);
  // A list that has become shorter is still scrolled to where it was.
  return { first: Math.min(Math.max(0, top - count), last), last };
}

/** Of everything that can be scrolled to. */
export function contentSize(itemCount: number, { height, offset, count, headerList }: HeaderListOptions) {
  return (headerList.length || itemCount / count) * height + offset;
}
