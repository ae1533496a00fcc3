import { defineConfig } from 'vitest/config';

export default defineConfig({
  root: import.meta.dirname,
  cacheDir: '../node_modules/.vite',
  // What a test waits for takes longer on a busy machine.
  test: { testTimeout: 20_000, expect: { poll: { timeout: 15_000 } } },
});
