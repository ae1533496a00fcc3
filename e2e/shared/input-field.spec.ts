import type { Page } from '@playwright/test';
import { expect, test } from '../workbench';

test.beforeEach(({ page }) => page.goto('/#/workbench/input-field'));

test('a text field shows its error message only after it has lost the focus', async ({ page }) => {
  const name = getInput(page, 'required');
  await name.pressSequentially('ab');
  await expect(name).toHaveAccessibleDescription('');
  await name.press('Tab');
  await expect(name).toHaveAccessibleDescription('Folder name must be at least 3 characters');
  await name.press('End');
  await name.pressSequentially('c');
  await expect(name).toHaveAccessibleDescription('');
  await name.fill('');
  await expect(name).toHaveAccessibleDescription('Folder name is required');
});

test('submitting an invalid form replaces the hints of a text field with an error message', async ({ page }) => {
  const email = getInput(page, 'hints');
  await expect(email).toHaveAccessibleDescription('name@team.example 6 / 40');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(email).toHaveAccessibleDescription('Enter a valid email address');
  await expect(page.getByText('name@team.example')).toBeHidden();
});

test('number and phone fields correct the format of what the user types', async ({ page }) => {
  const score = getInput(page, 'number');
  await score.fill('');
  await score.pressSequentially('-1e.5+0,0');
  await expect(score).toHaveValue('1500');
  await score.press('Tab');
  await expect(score).toHaveAccessibleDescription('Must be 100 or less');

  const phone = getInput(page, 'formatted');
  await phone.press('Tab');
  await expect(phone).toHaveValue('+1 (202) 555-0143');
});

function getInput(page: Page, name: string) {
  return page.locator(`[data-case="${name}"] input`);
}
