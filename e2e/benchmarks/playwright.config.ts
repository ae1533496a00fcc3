import { defineConfig } from '@playwright/test';
import common from '../playwright.config';

// By hand, on a quiet machine: npm run bench
export default defineConfig({
  ...common,
  testDir: '.',
  testMatch: '*.bench.ts',
  workers: 1,
  retries: 0,
  outputDir: '../../test-results/benchmarks',
  use: { ...common.use, trace: 'off', screenshot: 'off' },
});
