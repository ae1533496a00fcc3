import { type Page, endSession, signIn, startSession } from '../client';
import { expect, test } from '../workbench';

const place = '/#/workbench/unsaved-work';
const text = 'An hour of work';
const getTextField = (page: Page) => page.getByLabel('Text');

test.beforeEach(async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto(place);
  await getTextField(page).fill(text);
});

test.describe('after the session has ended', () => {
  test.beforeEach(async ({ page }) => {
    await endSession(page, 'coach');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect(page.locator('#login-email-input')).toBeVisible();
  });

  test('an unsaved text is restored when the same user signs in again', async ({ page }) => {
    await expect(page.getByText('Your unsaved changes have been kept.')).toBeVisible();
    await signInAgain(page, 'coach');
    await expect(getTextField(page)).toHaveValue(text);
    await expect(page.getByRole('status')).toHaveText('Unsaved');

    await page.getByRole('button', { name: 'Save' }).click();
    await expect(page.getByRole('status')).toHaveText('Saved');
    await page.reload();
    await expect(getTextField(page)).toHaveValue('');
  });

  test('an unsaved text is deleted when another user signs in', async ({ page }) => {
    await signInAgain(page, 'player');
    await expect(getTextField(page)).toHaveValue('');
    expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain(text);
  });
});

test('a reload that the user has confirmed discards an unsaved text', async ({ page }) => {
  const questions: string[] = [];
  page.on('dialog', question => {
    questions.push(question.type());
    return question.accept();
  });
  await page.reload();
  expect(questions).toEqual(['beforeunload']);
  await expect(getTextField(page)).toHaveValue('');
  await expect(page.getByRole('status')).toHaveText('Saved');
});

async function signInAgain(page: Page, userName: string) {
  await signIn(page, userName);
  await expect(page).toHaveURL(/manage-teams/);
  await page.goto(place);
}
