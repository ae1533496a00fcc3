export type Edge = 'start' | 'end';

export interface RowPlace {
  key: string;
  /** How far below the top of the view the row comes to rest, in pixels. */
  offset: number;
  /** Selects something in the row, or among the lines before it, that comes to rest there instead. */
  mark?: string;
}

export type Place = Edge | RowPlace;

/** Positions in a list; `to` is the first one left out. */
export interface Stretch {
  from: number;
  to: number;
}

/** In pixels from the top of the view. */
export interface RowBox {
  top: number;
  bottom: number;
}

/** In screens beyond the view. The room between them keeps a row from being drawn and dropped in turns. */
const drawnAhead = 1.5;
const keptWithin = 2;
const farthest = 4;
export const spareRows = 5;
const mostRowsPerStep = 10;

/** How many rows fill a height from a position on, and before it where the list ends too soon. */
export function rowsFilling(height: number, position: number, total: number, heightOf: (position: number) => number) {
  let [from, to, filled] = [position, position, 0];
  while (filled < height && (to < total || from > 0)) filled += heightOf(to < total ? to++ : --from);
  return to - from;
}

/** What must be drawn to show a place, together with what is drawn already where the two meet. */
export function stretchAt(position: number, total: number, screenful: number, drawn?: Stretch): Stretch {
  const from = Math.max(0, Math.min(position - spareRows, total - screenful));
  const to = Math.min(total, position + screenful);
  if (!drawn || drawn.to < from || drawn.from > to) return { from, to };
  return { from: Math.max(0, Math.min(from, drawn.from)), to: Math.min(total, Math.max(to, drawn.to)) };
}

/** Wider on each side where the rows end within the view. The first box is that of position `from`. */
export function fillingStretch(boxes: RowBox[], from: number, total: number, height: number, by: number): Stretch {
  const to = from + boxes.length;
  return {
    from: boxes[0].top >= -1 ? Math.max(0, from - by) : from,
    to: boxes.at(-1)!.bottom <= height + 1 ? Math.min(total, to + by) : to,
  };
}

/**
 * One step towards enough rows on both sides of the view, and no more. The first box is that of position `from`.
 * Every change makes the browser sort its layers anew, so a step draws about a screen of rows, and what has been left
 * behind is dropped with it.
 */
export function nextStretch(boxes: RowBox[], from: number, total: number, height: number): Stretch {
  const to = from + boxes.length;
  const { top } = boxes[0];
  const { bottom } = boxes.at(-1)!;
  const lacksAbove = from > 0 && top > -drawnAhead * height;
  const lacksBelow = to < total && bottom < (1 + drawnAhead) * height;
  const kept = (lacksAbove || lacksBelow ? keptWithin : farthest) * height;
  const firstKept = boxes.findIndex(({ bottom }) => bottom >= -kept);
  const lastKept = boxes.findLastIndex(({ top }) => top <= height + kept);
  const more = Math.min(mostRowsPerStep, Math.ceil((height * boxes.length) / (bottom - top)));
  return {
    from: lacksAbove ? Math.max(0, from - more) : from + (firstKept < 0 ? boxes.length - 1 : firstKept),
    to: lacksBelow ? Math.min(total, to + more) : from + Math.max(lastKept, 0) + 1,
  };
}

/**
 * The positions of the rows that the view may hold on to, the best first: those that begin in it, then the one that
 * reaches into it. The first item of all comes last, since its head changes when items arrive before it.
 */
export function anchorsAmong(boxes: RowBox[], height: number, beginsWithFirstItem: boolean) {
  const reachingIn = boxes.findLastIndex(({ top }) => top < -1);
  const beginning = boxes.flatMap(({ top }, position) => (top >= -1 && top < height ? [position] : []));
  const anchors = reachingIn < 0 ? beginning : [...beginning, reachingIn];
  if (!anchors.length) return [0];
  return beginsWithFirstItem && anchors[0] === 0 ? [...anchors.slice(1), 0] : anchors;
}

/** Where a row stands in a changed list; -1 when it is gone, or was moved: then it has lost both neighbours. */
export function positionIfInPlace(key: string, former: readonly string[], keys: readonly string[]) {
  const was = former.indexOf(key);
  const is = keys.lastIndexOf(key);
  if (was < 0 || is < 0) return -1;
  const hasNeighbour = [-1, 1].some(side => former[was + side] && former[was + side] === keys[is + side]);
  return hasNeighbour || former.length === 1 ? is : -1;
}
