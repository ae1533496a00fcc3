import { expect, startSession, test } from '../client';

test('the chat can be opened in a window of its own, without the menu', async ({ page }) => {
  await startSession(page, 'coach');
  const groups = page.waitForRequest('**/api/GroupList/GetForAllPrograms');
  const hub = page.waitForEvent('websocket', socket => socket.url().includes('/zelhub'));
  await page.goto('/#/external');
  await Promise.all([groups, hub]);
  await expect(page).toHaveURL(/#\/external\/chat\/chats$/);
  await expect(page.locator('external')).toBeVisible();
  await expect(page.getByRole('navigation')).toHaveCount(0);
});

test('a user without access to the chat who opens the separate chat window is redirected to the wall', async ({
  page,
  controlServer,
}) => {
  await startSession(page, 'coach');
  await controlServer('features', { programId: 11, chatEnabled: false });
  await page.goto('/#/external/chat/chats/5');
  await expect(page).toHaveURL(/#\/zel\/dashboard$/);
});
