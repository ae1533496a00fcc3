export interface Size {
  width: number;
  height: number;
}

export interface Box extends Size {
  left: number;
  top: number;
}

export interface Shift {
  x: number;
  y: number;
}

export type Edge = 'top' | 'right' | 'bottom' | 'left';

export function openingBox(page: Size, least: Size): Box {
  const width = Math.max(page.width / 1.5, least.width);
  const height = Math.max(page.height / 1.25, least.height);
  return keptInside({ left: page.width / 6, top: page.height / 10, width, height }, page);
}

export function cornerBox(page: Size, least: Size): Box {
  return { left: page.width - least.width, top: 0, ...least };
}

/** Keeps the size, also one that the page has no room for. */
export function keptInside(box: Box, page: Size): Box {
  return {
    ...box,
    left: clamp(box.left, 0, page.width - box.width),
    top: clamp(box.top, 0, page.height - box.height),
  };
}

export function moved(box: Box, { x, y }: Shift, page: Size) {
  return keptInside({ ...box, left: box.left + x, top: box.top + y }, page);
}

/** The named edges follow the shift; the others stay where they are seen. */
export function resized(box: Box, edges: readonly Edge[], { x, y }: Shift, page: Size, least: Size): Box {
  let { left, top } = box;
  let right = Math.min(left + box.width, page.width);
  let bottom = Math.min(top + box.height, page.height);
  if (edges.includes('left')) left = clamp(left + x, 0, right - least.width);
  if (edges.includes('top')) top = clamp(top + y, 0, bottom - least.height);
  if (edges.includes('right')) right = clamp(right + x, left + least.width, page.width);
  if (edges.includes('bottom')) bottom = clamp(bottom + y, top + least.height, page.height);
  return { left, top, width: right - left, height: bottom - top };
}

/** Where the limits cross, the lower one holds. */
function clamp(value: number, lowest: number, highest: number) {
  return Math.max(lowest, Math.min(value, highest));
}
