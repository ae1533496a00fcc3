export interface Size {
  width: number;
  height: number;
}

/** At 1 a page is as wide as the room that it has. */
export const defaultZoom = 0.6;
export const zoomStep = 0.2;
/** Pixels under each page. */
export const pageMargin = 10;

const minScale = 0.1;
const maxScale = 4;
const marginOnFitContent = 11;
/** Phones refuse to draw on a larger canvas. */
const maxCanvasPixels = 4096 * 4096;

export function zoomedBy(zoom: number, step: number) {
  return Math.min(Math.max(Math.round((zoom + step) * 100) / 100, minScale), maxScale);
}

/** The zoom at which the whole page shows, given its size at the present one. */
export function fittingZoom(page: Size | undefined, zoom: number, area: Size) {
  if (!page) return 1;
  const height = page.height / zoom;
  const widthFactor = area.width / (page.width / zoom);
  const factor = widthFactor * height < area.height ? widthFactor : area.height / (height + marginOnFitContent);
  return Math.min(factor, 1);
}

/** The number of the page at the area's upper edge. The last one may never get there: it counts at the end. */
export function pageInView(
  pages: ArrayLike<Pick<HTMLElement, 'offsetTop' | 'offsetHeight'>>,
  { scrollTop, scrollHeight, clientHeight }: Pick<Element, 'scrollTop' | 'scrollHeight' | 'clientHeight'>,
) {
  if (scrollTop > 0 && scrollHeight - clientHeight - scrollTop < 1) return pages.length;
  let [first, last] = [0, pages.length - 1];
  while (first < last) {
    const middle = Math.floor((first + last) / 2);
    if (scrollTop < pages[middle].offsetTop + pages[middle].offsetHeight + pageMargin) last = middle;
    else first = middle + 1;
  }
  return first + 1;
}

/** Canvas pixels for each unit of a page that shows at this width: as sharp as screen and memory allow. */
export function canvasScale(page: Size, shownWidth: number, pixelRatio: number) {
  return Math.min((shownWidth * pixelRatio) / page.width, Math.sqrt(maxCanvasPixels / (page.width * page.height)));
}
