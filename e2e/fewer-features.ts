import { type LaunchOptions, chromium } from '@playwright/test';

const spared = [
  // Pages for the address bar, loaded in every context.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'WebUIOmniboxFullPopup',
  // A second thread begins with scripts that are still on their way: from this machine they are there at once.
  'ScriptStreaming',
];

/**
 * Spares the processor what a test has nothing of. Chromium heeds only the last list of features to switch off,
 * so ours has to repeat Playwright's, which only a started browser tells.
 */
export async function withFewerFeatures(options: LaunchOptions): Promise<LaunchOptions> {
  const probe = await chromium.launchServer(options);
  const switchedOff = probe.process().spawnargs.findLast(arg => arg.startsWith('--disable-features='));
  await probe.kill();
  return switchedOff ? { ...options, args: [...(options.args ?? []), [switchedOff, ...spared].join()] } : options;
}
