import { expect, test } from '../workbench';

test('long words in the title of an empty state are never broken or truncated', async ({ page }) => {
  await page.goto('/#/workbench/empty-states');
  const title = page.getByRole('heading', { name: 'Пригласите пользователей' });
  await expect(title).toBeVisible();
  for (const width of [1360, 1000, 600, 390, 320]) {
    await page.setViewportSize({ width, height: 800 });
    const fit = await title.evaluate(element => {
      const lastWord = new Range();
      lastWord.selectNodeContents(element.firstChild!);
      lastWord.setStart(element.firstChild!, element.textContent.indexOf(' ') + 1);
      return { lines: lastWord.getClientRects().length, overflow: element.scrollWidth - element.clientWidth };
    });
    expect(fit, `at ${width} px`).toEqual({ lines: 1, overflow: 0 });
  }
});
