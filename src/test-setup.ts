import { afterEach, vi } from 'vitest';

// What a test waits for takes longer on a busy machine.
const { waitFor, waitUntil } = vi;
const timeout = 15_000;
vi.waitFor = (callback, options) => waitFor(callback, { timeout, ...(options as object) });
vi.waitUntil = (callback, options) => waitUntil(callback, { timeout, ...(options as object) });

afterEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});
