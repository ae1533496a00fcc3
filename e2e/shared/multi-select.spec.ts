import type { Page } from '@playwright/test';
import { expect, test } from '../workbench';

/** Opens a list with five tiles in a row. Rows are 110 px apart, and each tile has a gap of 12 px on its right. */
async function openMultiSelectPage(page: Page) {
  await page.goto('/#/workbench/multi-select');
  const list = page.locator('cdk-virtual-scroll-viewport').first();
  await expect(list.getByRole('button').first()).toBeVisible();
  const { x, y, width } = (await list.boundingBox())!;
  /** Returns a point in the gap to the right of a tile. The visible columns and rows are counted from 1. */
  const getGapPosition = (column: number, row: number) =>
    [x + 1 + (column * (width - 2)) / 5 - 6, y + 1 + row * 110 - 5] as const;
  const chosen = page.locator('output');
  return { list, getGapPosition, chosen };
}

test('a selection rectangle adds the entries that it touches to the selection while Ctrl is held', async ({ page }) => {
  const { list, getGapPosition, chosen } = await openMultiSelectPage(page);
  await list.getByRole('button', { name: '15', exact: true }).click();
  await page.keyboard.down('Control');
  await page.mouse.move(...getGapPosition(1, 1));
  await page.mouse.down();
  await page.mouse.move(...getGapPosition(3, 3), { steps: 5 });
  await expect(page.locator('.selected-area')).toBeVisible();
  await page.mouse.up();
  await page.keyboard.up('Control');
  await expect(page.locator('.selected-area')).toBeHidden();
  await expect(chosen).toHaveText('5: 15 7 8 12 13');

  await page.mouse.move(...getGapPosition(1, 1));
  await page.mouse.down();
  await expect(chosen).toHaveText('0:');
  await page.mouse.up();
});

test('a selection rectangle ends with the next click if the mouse button was released outside the list', async ({
  page,
}) => {
  const { getGapPosition, chosen } = await openMultiSelectPage(page);
  await page.mouse.move(...getGapPosition(1, 1));
  await page.mouse.down();
  await page.mouse.move(...getGapPosition(3, 3), { steps: 5 });
  await page.mouse.move(5, 5);
  await page.mouse.up();
  await page.mouse.move(...getGapPosition(2, 2), { steps: 5 });
  await expect(chosen).toHaveText('1: 7');
  await page.mouse.click(...getGapPosition(2, 2));
  await expect(page.locator('.selected-area')).toBeHidden();
});

test('a selection rectangle grows while the list is scrolled', async ({ page }) => {
  const { getGapPosition, chosen } = await openMultiSelectPage(page);
  await page.mouse.move(...getGapPosition(4, 1));
  await page.mouse.down();
  await page.mouse.move(...getGapPosition(5, 2), { steps: 3 });
  await expect(chosen).toHaveText('1: 10');
  await page.mouse.wheel(0, 1100);
  await expect(chosen).toHaveText('11: 10 15 20 25 30 35 40 45 50 55 60');
  await page.mouse.up();

  // The list has been scrolled, so the first visible row is another one now.
  await page.mouse.move(...getGapPosition(4, 1));
  await page.mouse.down();
  await page.mouse.move(...getGapPosition(5, 2), { steps: 3 });
  await expect(chosen).toHaveText('1: 60');
});

test('the list scrolls while the user holds a selection rectangle at its edge', async ({ page }) => {
  const { list, getGapPosition, chosen } = await openMultiSelectPage(page);
  const { y, height } = (await list.boundingBox())!;
  const [x] = getGapPosition(5, 1);
  await page.mouse.move(...getGapPosition(4, 1));
  await page.mouse.down();
  await page.mouse.move(x, y + height - 10, { steps: 3 });
  await expect(chosen).toHaveText(/ 100\b/);
  await page.mouse.up();
});

test('clicks with Shift and Ctrl select several rows of a list', async ({ page }) => {
  const { chosen } = await openMultiSelectPage(page);
  const getRow = (id: number) => page.locator('mat-action-list button', { hasText: new RegExp(`Row ${id}\\s*$`) });
  await getRow(2).click();
  await getRow(4).click({ modifiers: ['Shift'] });
  await expect(chosen).toHaveText('3: 2 3 4');
  await getRow(3).click({ modifiers: ['Control'] });
  await expect(chosen).toHaveText('2: 2 4');

  const { x, y, height } = (await getRow(3).boundingBox())!;
  await page.mouse.move(x + 40, y + height - 3);
  await page.mouse.down();
  await page.mouse.move(x + 40, y + height + 20, { steps: 3 });
  await page.mouse.up();
  await expect(chosen).toHaveText('2: 3 4');
});
