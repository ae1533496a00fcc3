import { join } from 'node:path';
import { type Page, startSession, test } from '../client';
import { phone } from '../controls';

/** What scripts/shots.mjs was asked for. */
interface Wish {
  address: string;
  userName?: string;
  /** Selectors of what is pressed first, in this order. */
  presses: string[];
  folder: string;
}

const { address, userName, presses, folder }: Wish = JSON.parse(process.env['SHOTS']!);

const devices = { wide: {}, phone };
const themes = { light: '1', dark: '2' };
const languages = ['en', 'ru'];

for (const [device, options] of Object.entries(devices)) {
  test.describe(device, () => {
    test.use(options);
    for (const language of languages) {
      for (const [name, theme] of Object.entries(themes)) {
        test(`${language} ${name}`, async ({ page }) => {
          const untilQuiet = watchFetches(page);
          await page.addInitScript(choose, { orvane_language: language, zel_theme: theme });
          if (userName) await startSession(page, userName);
          try {
            await page.goto(`/#/${address}`);
            await untilQuiet();
            for (const target of presses) {
              await page.locator(target).first().click();
              await untilQuiet();
            }
          } finally {
            // Of a press that found nothing, this shows why.
            await page.screenshot({
              path: join(folder, `${device}-${name}-${language}.png`),
              animations: 'disabled',
            });
          }
        });
      }
    }
  });
}

/** Runs in the page's frames as well, some of which may store nothing. */
function choose(settings: Record<string, string>) {
  if (window !== parent) return;
  for (const [key, value] of Object.entries(settings)) localStorage.setItem(key, value);
}

/** Answers with a function that waits until nothing has been fetched for half a second, ten at the most. */
function watchFetches(page: Page) {
  let running = 0;
  let changedAt = 0;
  const count = (change: number) => () => {
    running += change;
    changedAt = Date.now();
  };
  page.on('request', count(1)).on('requestfinished', count(-1)).on('requestfailed', count(-1));
  return async () => {
    const start = Date.now();
    const isQuiet = () => !running && Date.now() - Math.max(changedAt, start) > 500;
    while (!isQuiet() && Date.now() - start < 10_000) await page.waitForTimeout(50);
  };
}
