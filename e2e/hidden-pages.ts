import { type LaunchOptions, chromium } from '@playwright/test';

const hiddenPages = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup', 'WebUIOmniboxFullPopup'];

/**
 * Chromium loads pages for its address bar in every context. It heeds only the last list of features
 * to switch off, so ours has to repeat Playwright's, which only a started browser tells.
 */
export async function withoutHiddenPages(options: LaunchOptions): Promise<LaunchOptions> {
  const probe = await chromium.launchServer(options);
  const switchedOff = probe.process().spawnargs.findLast(arg => arg.startsWith('--disable-features='));
  await probe.kill();
  return switchedOff ? { ...options, args: [...(options.args ?? []), [switchedOff, ...hiddenPages].join()] } : options;
}
