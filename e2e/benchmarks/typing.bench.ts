import { longConversation } from '../../server/data/chat/crowd-talks';
import { expect, largeTest as test } from '../chat/member';
import { Writer } from '../chat/writer';
import { scriptTime } from './script-time';

const frame = 1000 / 60;

test('a typed letter costs less than a frame of script', async ({ page }) => {
  const coach = await Writer.enter(page, 'coach', longConversation.id);
  const text = 'Bring both pairs of gloves, it will be wet. '.repeat(5);
  const time = await scriptTime(page, async () => {
    for (const letter of text) {
      await coach.type(letter);
      await page.evaluate(() => new Promise(requestAnimationFrame));
    }
  });
  console.log(`A typed letter: ${(time / text.length).toFixed(1)} ms of script`);
  expect(time / text.length).toBeLessThan(frame);
});
