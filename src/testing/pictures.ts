import { onTestFinished, vi } from 'vitest';

/** For the running test every picture that a script tries loads, unless its address holds the word "missing". */
export function fakePictures() {
  vi.stubGlobal(
    'Image',
    class {
      onload?: () => void;
      onerror?: () => void;

      set src(address: string) {
        queueMicrotask(() => (address.includes('missing') ? this.onerror : this.onload)?.());
      }
    },
  );
  onTestFinished(() => void vi.unstubAllGlobals());
}
