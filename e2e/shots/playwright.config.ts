import { defineConfig } from '@playwright/test';
import common from '../playwright.config';

// npm run shots -- zel/chat --as coach
export default defineConfig({
  ...common,
  testDir: '.',
  testMatch: 'shots.ts',
  workers: 1,
  retries: 0,
  maxFailures: 1,
  timeout: 60_000,
  use: { ...common.use, actionTimeout: 15_000, trace: 'off', screenshot: 'off' },
});
