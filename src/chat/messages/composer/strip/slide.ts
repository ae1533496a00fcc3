export enum SliderSide {
  left = -1,
  right = 1,
}

/** In pixels, from the beginning of the strip's content. */
export interface Strip {
  /** How far the content has moved to the left. */
  translate: number;
  endOffset: number;
  viewWidth: number;
  /** Each with the gap that follows it. */
  items: { left: number; right: number }[];
}

/** The `translate` after one step: the item at the view's right edge comes in whole, or goes out. */
export function slide({ translate, endOffset, viewWidth, items }: Strip, side: SliderSide) {
  const edge = viewWidth + translate;
  if (side === SliderSide.left) {
    const item = items.findLast(({ left, right }) => left < edge && edge <= right);
    return item ? Math.max(0, translate + item.left - edge) : 0;
  }
  const item = items.findLast(({ left, right }) => left <= edge && edge < right);
  return item ? Math.min(endOffset, translate + item.right - edge) : endOffset;
}
