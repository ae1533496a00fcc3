import { type Page, expect, startSession, test } from '../client';

const words = 'Bring a torch';
const editor = (page: Page) => page.locator('.new-dashboard-post').getByRole('textbox');

async function write(page: Page) {
  await startSession(page, 'coach');
  await page.goto('/#/zel/dashboard');
  await page.click('#dashboard-create-new-post-btn');
  await expect(editor(page)).toBeFocused();
  await page.keyboard.type(words);
}

test('a post stays with its writer until it is saved, and comes to an open wall by itself', async ({
  page,
  browser,
  turn,
}) => {
  const reader = await browser.newPage();
  await startSession(reader, 'player');
  await reader.goto('/#/zel/dashboard');
  await write(page);

  const question = page.getByRole('alertdialog', { name: 'Unsaved changes' });
  await page.getByRole('link', { name: 'Calendar' }).click();
  await question.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('textbox', { name: 'Search Wall' }).fill('bus times');
  await expect(page.locator('.dashboard-post')).toHaveCount(1);
  await expect(editor(page)).toHaveText(words);

  await turn('next', { path: 'DashboardPost/Create', status: 500 });
  await page.getByRole('button', { name: 'Post', exact: true }).click();
  await expect(page.getByText('The post couldn’t be saved')).toBeVisible();
  await page.getByRole('button', { name: 'Post', exact: true }).click();
  await expect(editor(page)).toHaveCount(0);
  for (const wall of [page, reader]) {
    await expect(wall.locator('.dashboard-post').nth(1)).toContainText(words);
    await expect(wall.locator('.dashboard-post', { hasText: words })).toHaveCount(1);
  }
});

test('a text waits in its own team when another window changes the team, and is gone when discarded', async ({
  page,
}) => {
  await write(page);
  const openTeam = (id: number) => page.request.put(`/api/Authorization/SetProgram/${id}`);
  await openTeam(12);
  await expect(page.getByText('Hall B is ours')).toBeVisible();
  await expect(editor(page)).toHaveCount(0);
  await openTeam(11);
  await expect(editor(page)).toHaveText(words);

  await page.getByRole('link', { name: 'Wall' }).click();
  await page.getByRole('button', { name: 'Discard' }).click();
  await expect(editor(page)).toHaveCount(0);
  await expect(page.locator('#dashboard-create-new-post-btn')).toBeVisible();
});
