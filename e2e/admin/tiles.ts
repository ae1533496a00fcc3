import { type Page, expect } from '../client';

export const tileNames = (page: Page) => page.locator('zel-tile-item .name');

export const tile = (page: Page, name: string) =>
  page.locator('zel-tile-item').filter({ has: page.getByText(name, { exact: true }) });

export async function chooseTileMenuItem(page: Page, name: string, entry: string) {
  await tile(page, name).getByRole('button', { name: 'Actions' }).press('Enter');
  await page.getByRole('menuitem', { name: entry }).click();
  await expect(page.locator('[role=menu]')).toHaveCount(0);
}
