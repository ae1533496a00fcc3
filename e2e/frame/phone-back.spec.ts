import { closeLayersByBack } from '../browsers/phone-back';
import { startSession, test } from '../client';
import { phone } from '../controls';

test.use(phone);

test('Back closes what lies on top', async ({ page }) => {
  await startSession(page, 'coach');
  await closeLayersByBack(Object.assign(page, { resize: () => Promise.resolve() }), test.step);
});
