import { builds } from '../builds';
import { type Page, endSession, expect, openTeam, signIn, startSession, test } from '../client';
import { confirmInDialog, clickButton, getFromApi } from '../steps';

const setPieces = '/zel/quiz/passing/601';
const viewport = { width: 390, height: 844 };
const getUndoButton = (page: Page) => page.getByRole('button', { name: 'Undo last line' });
const getSavedDrawings = async (page: Page) => {
  const { answers } = await getFromApi(page, 'QuizAnswer/601');
  return answers.map(({ content }: { content: string }) => content);
};

async function drawLine(page: Page) {
  const { x, y, width, height } = (await page.locator('zel-quiz-drawing canvas').boundingBox())!;
  await page.mouse.move(x + width * 0.2, y + height * 0.3);
  await page.mouse.down();
  await page.mouse.move(x + width * 0.6, y + height * 0.3, { steps: 5 });
  await page.mouse.up();
  await expect(getUndoButton(page)).toBeEnabled();
}

test('an unsaved drawing in a quiz can still be saved after the player has signed in again', async ({ page }) => {
  await startSession(page, 'player');
  await page.goto(`/#${setPieces}`);
  await page.getByRole('button', { name: /Draw the wall/ }).click();
  await drawLine(page);
  await endSession(page, 'player');
  await clickButton(page, 'Save and close');
  await confirmInDialog(page);
  await expect(page.locator('#login-email-input')).toBeVisible();
  await signIn(page, 'player');
  await expect(page).toHaveURL(/manage-teams/);

  await page.goto(`/#${setPieces}`);
  await expect(page.getByRole('img', { name: 'Answered' })).toHaveCount(1);
  await clickButton(page, 'Save and close');
  await confirmInDialog(page);
  await expect(page).toHaveURL(/quiz\/board$/);
  expect(await getSavedDrawings(page)).toEqual([expect.stringMatching(/^\/api\/File\/Preview\/\d+$/)]);
});

test('a slow upload of a drawing is completed even if the player leaves the quiz', async ({ page, controlServer }) => {
  await startSession(page, 'player');
  await page.goto(`/#${setPieces}`);
  await page.getByRole('button', { name: /Draw the wall/ }).click();
  await drawLine(page);
  await controlServer('next', { path: 'QuizMedia/UploadImage', delay: 6000 });
  await clickButton(page, 'Save and close');
  await confirmInDialog(page);
  await page.getByRole('link', { name: 'Wall' }).click();
  await page.getByRole('alertdialog', { name: 'Your changes are on their way' }).waitFor();
  await clickButton(page, 'Leave');
  await expect(page).toHaveURL(/dashboard$/);
  await expect.poll(() => getSavedDrawings(page)).toEqual([expect.stringMatching(/^\/api\/File\/Preview\/\d+$/)]);
});

for (const [name, phoneTest] of Object.entries({
  Android: test.extend({ build: builds.android, viewport }),
  iOS: test.extend({ build: builds.ios, viewport }),
})) {
  phoneTest(`the app shows a saved drawing when its quiz question is opened again (${name})`, async ({ page }) => {
    await signIn(page, 'player');
    await openTeam(page, 'North Harbour U17');
    await page.evaluate(place => (location.hash = place), setPieces);
    await page.getByText('Question 1/7').click();
    await page.getByRole('button', { name: /Draw the wall/ }).click();
    await drawLine(page);
    await clickButton(page, 'Save drawing');
    await expect(page.getByRole('button', { name: 'Edit drawing' })).toBeVisible();
    await clickButton(page, 'Next');
    await clickButton(page, 'Previous');
    await expect(page.getByRole('button', { name: 'Edit drawing' })).toBeVisible();
    const copy = page.getByRole('img', { name: 'Image to draw on' });
    await expect(copy).toHaveJSProperty('naturalWidth', 4000);
    await expect(copy).toHaveAttribute('src', /_device_file_/);
    await expect(copy).not.toHaveAttribute('src', /Preview\/901/);
  });
}
