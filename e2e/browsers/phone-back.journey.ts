import { closeLayersByBack } from './phone-back';
import { test } from './test';

test('on a phone Back closes what lies on top', async ({ tab, step }) => {
  await tab.resize(390, 844);
  await tab.goto('/');
  await tab.evaluate(async () => {
    const headers = { 'content-type': 'application/json' };
    const body = JSON.stringify({ userName: 'coach', password: 'demo', rememberMe: true });
    await fetch('/api/Authorization/Login', { method: 'POST', headers, body });
  });
  await closeLayersByBack(tab, step);
});
