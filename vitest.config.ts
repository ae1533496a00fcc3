import { defineConfig } from 'vitest/config';

export default defineConfig({ test: { silent: 'passed-only', testTimeout: 20_000, unstubGlobals: true } });
