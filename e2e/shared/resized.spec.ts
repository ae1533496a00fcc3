import { expect, test } from '../workbench';

test('a resized element reports its new size only after it has stopped changing', async ({ page }) => {
  await page.goto('/#/workbench/resized');
  const lines = page.locator('li');
  await expect(lines).toHaveText(['new: 200 x 100']);
  await page.locator('.box').evaluate(async (box: HTMLElement) => {
    for (const width of [210, 220, 230]) {
      box.style.width = `${width}px`;
      await new Promise(requestAnimationFrame);
    }
  });
  await expect(lines).toHaveText(['new: 200 x 100', '220 x 100: 230 x 100']);
});
