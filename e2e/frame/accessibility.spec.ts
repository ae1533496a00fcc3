import { expectNoBarriers } from '../barriers';
import { type Page, test as base, expect, startSession } from '../client';
import { expectFocusShown, expectRoomToHit, phone } from '../controls';
import { inOneTab } from '../one-tab';
import { type View, views } from './views';

const test = base.extend(inOneTab);

/** Its height is its length. */
const eventInGrid = 'zel-grid-event button';

const guide: View = ['coach', 'zel/dashboard', [], 'app-welcome-guide h2'];

const devices = { 'a wide screen': { viewport: { width: 1360, height: 820 } }, 'a phone': phone };

for (const [name, device] of Object.entries(devices)) {
  test.describe(`on ${name}, in both themes, nothing keeps anybody from using`, () => {
    test.use({ ...device, contextOptions: { reducedMotion: 'reduce' } });
    for (const view of views) {
      const [userName, address, clicks] = view;
      test([address, ...clicks, userName && `as ${userName}`].join(' '), ({ page }) => expectOpenPage(page, view));
    }

    test.describe('the guide', () => {
      test.use({ isNewcomer: true });
      test('as a newcomer', ({ page }) => expectOpenPage(page, guide));
    });
  });
}

async function expectOpenPage(page: Page, [userName, address, clicks, sign]: View) {
  if (userName) await startSession(page, userName);
  await page.goto(`/#/${address}`);
  for (const target of clicks) await page.click(target);
  await expect(page.locator(sign).first()).toBeVisible();
  await expectNoBarriers(page);
  if (page.viewportSize()!.width === phone.viewport.width) await expectRoomToHit(page, eventInGrid);
  await expectFocusShown(page);
}
