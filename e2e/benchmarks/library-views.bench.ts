import { expect, test } from '../workbench';
import { watchLongTasks } from './long-tasks';

for (const view of ['grid', 'list']) {
  test(`5,000 files scroll as a ${view} without a long task`, async ({ page }) => {
    await page.setViewportSize({ width: 1440, height: 900 });
    await page.goto('/#/workbench/library-views');
    if (view === 'list') await page.getByRole('button', { name: 'List' }).click();
    await page.getByText('Home ground.jpg').hover();
    await page.waitForLoadState('networkidle');
    const longTasks = await watchLongTasks(page);
    for (let turn = 0; turn < 100; turn++) await page.mouse.wheel(0, 600);
    for (let leap = 0; leap < 10; leap++) await page.mouse.wheel(0, 8000);
    console.log(`Long tasks in the ${view}: [${await longTasks()}]`);
    expect(await longTasks()).toEqual([]);
  });
}
