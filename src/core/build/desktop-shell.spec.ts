import { isDarwinShell, isDesktopShell } from './desktop-shell';

const host = window as { require?: unknown };

afterEach(() => delete host.require);

it.each([
  ['a browser', undefined, false, false],
  ['a page with a loader of its own', {}, false, false],
  ['the shell', { electron: {}, process: { platform: 'win32' } }, true, false],
  ['the shell on macOS', { electron: {}, process: { platform: 'darwin' } }, true, true],
])('knows %s', (_, modules: Record<string, unknown> | undefined, isShell, isDarwin) => {
  if (modules) {
    host.require = (name: string) => {
      if (!modules[name]) throw new Error(`Cannot find module '${name}'`);
      return modules[name];
    };
  }
  expect([isDesktopShell(), isDarwinShell()]).toEqual([isShell, isDarwin]);
});
