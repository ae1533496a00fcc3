import { type Page, expect } from '../client';

export const getTileNames = (page: Page) => page.locator('zel-tile-item .name');

export const getTile = (page: Page, name: string) =>
  page.locator('zel-tile-item').filter({ has: page.getByText(name, { exact: true }) });

export async function chooseTileMenuItem(page: Page, name: string, entry: string) {
  await getTile(page, name).getByRole('button', { name: 'Actions' }).press('Enter');
  await page.getByRole('menuitem', { name: entry }).click();
  await expect(page.locator('[role=menu]')).toHaveCount(0);
}
