import type { Page } from '../client';
import { expect, test } from '../workbench';

function openPreview(page: Page, name: string, look: string) {
  return page.locator(`[data-case="${name}"]`).getByRole('button', { name: look, exact: true }).click();
}

test.beforeEach(({ page }) => page.goto('/#/workbench/file-preview'));

test('the file preview shows images and plays videos', async ({ page }) => {
  const dialog = page.locator('zel-file-preview');
  await openPreview(page, 'Home ground.jpg', 'Bare');
  await expect(dialog.locator('img')).not.toHaveJSProperty('naturalWidth', 0);
  await expect(dialog.locator('img')).toBeInViewport({ ratio: 0.99 });
  await expect(dialog.getByRole('button')).toHaveCount(0);
  await page.keyboard.press('Escape');
  await expect(dialog).toHaveCount(0);

  await openPreview(page, 'Passing drill.mp4', 'With toolbar');
  const video = dialog.locator('video');
  await video.evaluate((player: HTMLVideoElement) => (player.loop = true));
  await expect(video).toBeVisible();
  await expect(video).toHaveJSProperty('paused', false);
  await video.click({ position: { x: 20, y: 20 } });
  await expect(video).toHaveJSProperty('paused', true);

  const download = page.waitForEvent('download');
  await dialog.getByRole('button', { name: 'Download' }).click();
  expect((await download).suggestedFilename()).toBe('Passing drill.mp4');
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect(dialog).toHaveCount(0);
});

test('the file preview stops showing “Loading” if a video doesn’t start', async ({ page, controlServer }) => {
  const dialog = page.locator('zel-file-preview');
  await controlServer('next', { path: 'File/*', status: 404 });
  await openPreview(page, 'Passing drill.mp4', 'Without toolbar');
  await expect(page.locator('.toast-error')).toHaveText([/video couldn’t be loaded/]);
  await expect(dialog.getByRole('status')).toHaveCount(0);
  await page.keyboard.press('Escape');
  await expect(dialog).toHaveCount(0);

  await page.evaluate(() => {
    HTMLMediaElement.prototype.play = () => Promise.reject(new DOMException('', 'NotAllowedError'));
  });
  await openPreview(page, 'Passing drill.mp4', 'Without toolbar');
  await expect(dialog.locator('video')).toBeVisible();
  await expect(dialog.locator('video')).toHaveJSProperty('controls', true);
});
