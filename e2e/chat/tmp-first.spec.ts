import { expect, startSession, test } from '../client';

test('tmp first connection', async ({ page, turn }) => {
  await startSession(page, 'coach');
  let connect = () => {};
  const held = new Promise<void>(resolve => (connect = resolve));
  await page.routeWebSocket(/./, async socket => {
    await held;
    socket.connectToServer();
  });
  await page.goto('/#/zel/chat/chats/5');
  await expect(page.getByText('Well played today').last()).toBeVisible();
  await page.waitForLoadState('networkidle');
  await turn('say', { userName: 'player', conversationId: 5, text: 'Said in between' });
  await turn('say', { userName: 'player', conversationId: 1, text: 'Told the others' });
  await page.waitForTimeout(1000);
  expect(await page.getByText('Said in between').count()).toBe(0);
  connect();
  await expect(page.locator('zel-chat-message').getByText('Said in between')).toBeVisible();
  await expect(page.locator('chats-list').getByText('Told the others')).toBeVisible();
});
