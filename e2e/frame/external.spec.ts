import { expect, startSession, test } from '../client';

test('the chat opens alone in a window, with its groups and the hub', async ({ page }) => {
  await startSession(page, 'coach');
  const groups = page.waitForRequest('**/api/GroupList/GetForAllPrograms');
  const hub = page.waitForEvent('websocket', socket => socket.url().includes('/zelhub'));
  await page.goto('/#/external');
  await Promise.all([groups, hub]);
  await expect(page).toHaveURL(/#\/external\/chat\/chats$/);
  await expect(page.locator('external')).toBeVisible();
  await expect(page.getByRole('navigation')).toHaveCount(0);
});

test('a window for the chat shows the member area to whoever has no chat', async ({ page, turn }) => {
  await startSession(page, 'coach');
  await turn('features', { programId: 11, chatEnabled: false });
  await page.goto('/#/external/chat/chats/5');
  await expect(page).toHaveURL(/#\/zel\/dashboard$/);
});
