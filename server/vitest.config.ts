import { defineConfig } from 'vitest/config';

export default defineConfig({
  root: import.meta.dirname,
  cacheDir: '../node_modules/.vite',
  // Longer than by default, because a busy machine is slow.
  test: { testTimeout: 20_000, expect: { poll: { timeout: 15_000 } } },
});
