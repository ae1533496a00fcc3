import { expect, test } from './test';

test('a coach', async ({ tab }) => {
  await test.step('signs in', async () => {
    await tab.goto('/');
    await tab.click('#login-email-input');
    await tab.keyboard.type('coach');
    await tab.click('#login-password-input');
    await tab.keyboard.type('demo');
    await tab.click('#login-email-submit-btn');
    await tab.click('#teams-page-team-btn-11');
    await tab.waitForSelector('zel main[aria-busy=false]');
  });
});
