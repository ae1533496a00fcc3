import { defineConfig } from '@playwright/test';
import common from '../playwright.config';

/** "firefox" or "webkit", as scripts/browser-step.mjs says. */
const name = process.env['BROWSER']!;

export default defineConfig({
  ...common,
  testDir: '.',
  testMatch: '*.journey.ts',
  workers: 1,
  timeout: 180_000,
  projects: [{ name }],
});
