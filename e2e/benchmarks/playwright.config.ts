import { defineConfig } from '@playwright/test';
import common from '../playwright.config';

// For `npm run bench`, which is started by hand while the machine is idle.
export default defineConfig({
  ...common,
  testDir: '.',
  testMatch: '*.bench.ts',
  workers: 1,
  retries: 0,
  outputDir: '../../test-results/benchmarks',
  use: { ...common.use, trace: 'off', screenshot: 'off' },
});
