import type { Locator } from '@playwright/test';

/** Returns the URL of the image or background image that each element shows; null if it isn't loaded. */
export function getShownImageUrls(elements: Locator) {
  return elements.evaluateAll(all =>
    all.map(element => {
      if (element instanceof HTMLImageElement) return element.complete && element.naturalWidth ? element.src : null;
      // The style is `url("…")`, or `none`.
      return /"(.*)"/.exec(getComputedStyle(element).backgroundImage)?.[1] ?? null;
    }),
  );
}
