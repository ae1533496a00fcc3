import { expectBackToCloseOverlays } from './phone-back';
import { test } from './test';

test('Back closes one overlay at a time on a phone', async ({ tab, runStep }) => {
  await tab.resize(390, 844);
  await tab.goto('/');
  await tab.evaluate(async () => {
    const headers = { 'content-type': 'application/json' };
    const body = JSON.stringify({ userName: 'coach', password: 'demo', rememberMe: true });
    await fetch('/api/Authorization/Login', { method: 'POST', headers, body });
  });
  await expectBackToCloseOverlays(tab, runStep);
});
