import { expect, test } from '../workbench';

test('a file tile shows HTML in the name of the file as plain text', async ({ page }) => {
  await page.goto('/#/workbench/file-tiles');
  await expect(page.locator('[data-case="every kind"] #entry_903')).toContainText('A <b>name</b>');
});

test('a file tile shows an icon if the thumbnail of the file can’t be loaded', async ({ page }) => {
  await page.goto('/#/workbench/file-tiles');
  const tiles = page.locator('[data-case="every kind"]');
  await expect(tiles.locator('#entry_993 .pdf-icon')).toContainText('PDF');
  await expect(tiles.locator('.in-progress')).toHaveCount(0);
});

test('the filter menu stays open while the user selects several kinds of files', async ({ page }) => {
  await page.goto('/#/workbench/file-tiles');
  const filter = page.locator('[data-case="filter"]');
  await filter.getByRole('button', { name: 'Filter by' }).click();
  await page.getByRole('menuitemcheckbox', { name: 'Images' }).click();
  await page.getByRole('menuitemcheckbox', { name: 'Documents' }).click();
  await expect(filter.locator('mat-chip')).toContainText(['Documents', 'Images']);
  await page.getByRole('menuitemcheckbox', { name: 'Audio' }).press('Enter');
  await expect(filter.locator('mat-chip')).toContainText(['3 filters']);
  await page.keyboard.press('Escape');
  await filter.locator('#file-filter-chip-reset-filters').click();
  await expect(filter.locator('mat-chip')).toHaveCount(0);
});

test('the user can scroll to the last of 5,000 files in the grid and in the list', async ({ page }) => {
  await page.goto('/#/workbench/library-views');
  const lastEvent = page.locator('output');
  const viewport = page.locator('cdk-virtual-scroll-viewport');
  const last = page.getByText('Photo 4985.jpg');
  const scrollToEnd = () =>
    expect(async () => {
      await viewport.evaluate(element => element.scrollTo(0, element.scrollHeight));
      await expect(last).toBeInViewport({ timeout: 500 });
    }).toPass();

  await page.locator('#entry_901').click();
  await page.keyboard.press('Shift+ArrowRight');
  await page.keyboard.press('Enter');
  await expect(lastEvent).toContainText('2 selected open A <b>name');
  await page.locator('#zel-tile-menu-btn-file-tile-menu-901').press('Enter');
  await expect(page.getByRole('menuitem', { name: 'Details' })).toBeFocused();
  await page.getByRole('menuitem', { name: 'Rename' }).click();
  await expect(lastEvent).toHaveText('2 selected rename Home ground.jpg');
  await scrollToEnd();

  await page.getByRole('button', { name: 'List', exact: true }).click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await expect(page.getByRole('checkbox', { name: 'Select all' })).not.toBeChecked();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await expect(lastEvent).toContainText('5003 selected');
  await page.getByRole('checkbox', { name: 'Matches' }).click();
  await expect(lastEvent).toContainText('5002 selected');
  await scrollToEnd();
  const { x, y } = (await last.boundingBox())!;
  await page.mouse.move(x, y + 8);
  await page.mouse.down();
  await page.mouse.move(x + 50, y + 8 - 2 * 48, { steps: 3 });
  await page.mouse.up();
  await expect(lastEvent).toContainText(/^3 selected/);
});
