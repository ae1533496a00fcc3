import { expect, nextConnection, startSession, test } from './client';

test('a lost connection comes back by itself, and the news with it', async ({ page, turn }) => {
  await startSession(page, 'coach');
  const firstConnection = nextConnection(page);
  await page.goto('/#/zel/dashboard');
  await firstConnection;

  const nextOne = nextConnection(page);
  await turn('drop', { userName: 'coach', seconds: 1 });
  await nextOne;

  const quizzes = page.getByRole('link', { name: 'Quizzes' });
  await expect(quizzes).toBeVisible();
  const { currentProgramId } = await (await page.request.get('/api/Authorization/GetCurrent')).json();
  await turn('features', { programId: currentProgramId, quizEnabled: false });
  await expect(quizzes).toBeHidden();
});
