import { type Page, expect } from './client';

/** Prints as far as the hidden frame. Chromium without a screen crashes a moment after the real print call. */
export async function expectPrint(page: Page, button: string) {
  await page.evaluate(() => {
    const keepFromPrinting = (event: Event) =>
      (event.target as Element).id === 'print-frame' && event.stopPropagation();
    document.addEventListener('load', keepFromPrinting, { capture: true });
    document.querySelector('#print-frame')?.remove();
  });
  await page.click(button);
  await expect(page.locator('#print-frame')).toBeAttached();
}
