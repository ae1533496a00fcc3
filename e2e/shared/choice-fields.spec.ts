import type { Page } from '@playwright/test';
import { expect, test } from '../workbench';

test.beforeEach(({ page }) => page.goto('/#/workbench/choice-fields'));

test('fills every choice field by keyboard alone', async ({ page }) => {
  const { keyboard } = page;
  const value = async () => JSON.parse(await page.locator('output').innerText());

  await caseOf(page, 'select').getByRole('combobox').focus();
  await keyboard.press('Enter');
  await keyboard.press('Home');
  await expect(page.getByRole('option').first()).toHaveText('aunt or uncle');
  await keyboard.press('Enter');
  await keyboard.press('Tab');
  await keyboard.press('Space');
  await expect.poll(value).toMatchObject({ relationship: 3, isGuardian: false });

  await keyboard.press('Tab');
  await keyboard.type('May');
  const found = page.getByRole('option');
  await expect(found).toHaveText(['Maya Okafor']);
  // The field learns of its options a moment after they show.
  await expect(async () => {
    await keyboard.press('ArrowDown');
    await expect(found).toHaveClass(/active/, { timeout: 200 });
  }).toPass();
  await keyboard.press('Enter');
  await keyboard.type('Carol');
  await keyboard.press('Enter');
  await keyboard.type('PHYSIO');
  await keyboard.press('Enter');
  await expect(caseOf(page, 'chips').getByRole('row')).toHaveText([/Maya Okafor/, /Carol/]);
  await expect
    .poll(async () => (await value()).people)
    .toEqual([
      { id: 4, name: 'Maya Okafor' },
      { id: 0, name: 'Carol' },
    ]);
  await keyboard.press('Backspace');
  await keyboard.press('Backspace');
  await expect.poll(async () => (await value()).people).toEqual([{ id: 4, name: 'Maya Okafor' }]);
});

test('chooses a color by its place in the palette', async ({ page }) => {
  const button = caseOf(page, 'color').getByRole('button').first();
  await expect(button).toHaveAccessibleName('Green Colour');
  await button.press('Enter');
  await expect(page.getByRole('menuitemradio', { name: 'Red', exact: true })).toBeFocused();
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(button).toHaveAccessibleName('Cyan Colour');
  await expect(button).toBeFocused();
});

test('shows a read-only switch without letting anybody flip it', async ({ page }) => {
  const toggle = caseOf(page, 'read-only').getByRole('switch', { name: 'Guardian' });
  await expect(toggle).toBeChecked();
  await caseOf(page, 'read-only').getByText('Guardian').click({ force: true });
  await toggle.click({ force: true });
  await toggle.evaluate((element: HTMLElement) => element.focus());
  await page.keyboard.press('Space');
  await expect(toggle).not.toBeFocused();
  await expect(toggle).toBeChecked();
});

test('asks for a choice when the form is sent without one', async ({ page }) => {
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.locator('mat-error:visible')).toHaveText([/is required/, /is required/]);
});

function caseOf(page: Page, name: string) {
  return page.locator(`[data-case="${name}"]`);
}
