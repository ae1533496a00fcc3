import { expect, test } from '../workbench';

test('only links to videos are replaced by a video player', async ({ page }) => {
  await page.route('https://www.youtube.com/embed/**', route => route.fulfill({ body: 'A player' }));
  await page.goto('/#/workbench/video-links');
  await page.getByLabel('Link').fill('https://youtu.be/ab-1');
  await expect(page.frameLocator('iframe').getByText('A player')).toBeVisible();
  await page.getByLabel('Link').fill('https://harbour.example/ab-1');
  await expect(page.locator('.preview')).toHaveText('https://harbour.example/ab-1');
  await expect(page.locator('iframe')).toHaveCount(0);
});
