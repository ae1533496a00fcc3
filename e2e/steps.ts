import type { Page } from '@playwright/test';

export const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
export const tick = (page: Page, name: string) => page.getByRole('checkbox', { name }).check();
export const confirm = (page: Page) => page.click('#confirm-dialog-confirm-btn');

/** What the server holds, as the page's session sees it. */
export const read = async (page: Page, path: string) => (await page.request.get(`/api/${path}`)).json();

/** Presses the toolbar's download button, and gives the file's name. */
export async function download(page: Page, button = '#page-toolbar-download-btn') {
  // Chromium's headless shell has no viewer for the PDF in the print frame, and saves it under the name of its blob.
  const isPrinted = /^[\da-f-]{36}\.pdf$/;
  const saved = page.waitForEvent('download', file => !isPrinted.test(file.suggestedFilename()));
  await page.click(button);
  return (await saved).suggestedFilename();
}
