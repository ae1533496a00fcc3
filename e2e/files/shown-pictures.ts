import type { Locator } from '@playwright/test';

/** The address of what each element really shows, as an image or as its background; null for nothing. */
export function shownPictures(elements: Locator) {
  return elements.evaluateAll(all =>
    all.map(element => {
      if (element instanceof HTMLImageElement) return element.complete && element.naturalWidth ? element.src : null;
      return /"(.*)"/.exec(getComputedStyle(element).backgroundImage)?.[1] ?? null;
    }),
  );
}
