import { expectBackToCloseOverlays } from '../browsers/phone-back';
import { startSession, test } from '../client';
import { phone } from '../controls';

test.use(phone);

test('Back closes the topmost overlay of the page on phones', async ({ page }) => {
  await startSession(page, 'coach');
  await expectBackToCloseOverlays(Object.assign(page, { resize: () => Promise.resolve() }), test.step);
});
