import { expect, test } from '../workbench';
import { startLongTaskRecording } from './long-tasks';

test('drawing on a photo of 4000 by 3000 px never blocks the page for more than 50 ms on a phone', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/#/workbench/quiz-drawing');
  const photo = page.locator('[data-case="photo"]');
  await expect(photo.locator('img')).toHaveJSProperty('complete', true);
  await page.waitForLoadState('networkidle');
  const { x, y, width, height } = (await photo.locator('canvas').boundingBox())!;

  const readLongTasks = await startLongTaskRecording(page);
  for (let line = 1; line <= 10; line++) {
    await page.mouse.move(x + 10, y + (line * height) / 11);
    await page.mouse.down();
    await page.mouse.move(x + width - 10, y + height / 2, { steps: 100 });
    await page.mouse.up();
  }
  const undo = photo.getByRole('button', { name: 'Undo last line' });
  for (let line = 0; line < 10; line++) await undo.click();
  await expect(undo).toBeDisabled();
  console.log(`Long tasks of ten lines and as many steps back: [${await readLongTasks()}]`);
  expect(await readLongTasks()).toEqual([]);
});
