import type { Route } from '@playwright/test';
import { type Page, expect, test } from '../client';
import { Library, folders } from './library';

/** Resolves with the next request to this URL, which waits until the test continues it. */
const interceptNextRequest = (page: Page, url: string) =>
  new Promise<Route>(hold => void page.route(url, hold, { times: 1 }));

test('a coach can repeat a change in the library after the server has refused it', async ({ page, controlServer }) => {
  const coach = await Library.signInAndOpen(page, 'coach', `my/${folders.matches}`);
  let names = ['Badge.png', 'Match sheet.pdf'];
  const expectSuccessAfterRefusal = async (path: string, change: () => Promise<unknown>, namesAfter: string[]) => {
    await controlServer('next', { path: `LibraryFile/${path}`, status: 500, body: {} });
    await change();
    await coach.expectAndCloseErrorToast(/couldn’t be/);
    await coach.expectEntryNames(names);
    await change();
    await coach.expectEntryNames((names = namesAfter));
  };

  const createFolder = async () => {
    await coach.newButton.click();
    await page.getByRole('menuitem', { name: 'Folder', exact: true }).click();
    await coach.enterNameInDialog('Cup');
  };
  await expectSuccessAfterRefusal('CreateFolder', createFolder, ['Cup', 'Badge.png', 'Match sheet.pdf']);
  const createRenameAction = (name: string, newName: string) => () =>
    coach.chooseMenuItem(name, 'Rename').then(() => coach.enterNameInDialog(newName));
  await expectSuccessAfterRefusal('Rename', createRenameAction('Badge.png', 'Sign.png'), [
    'Cup',
    'Match sheet.pdf',
    'Sign.png',
  ]);
  await expectSuccessAfterRefusal('Rename', createRenameAction('Cup', 'Final'), [
    'Final',
    'Match sheet.pdf',
    'Sign.png',
  ]);
  const duplicateFile = async () => {
    await coach.getEntry('Sign.png').click();
    await coach.getButton('Duplicate').dblclick();
  };
  await expectSuccessAfterRefusal('Duplicate', duplicateFile, [
    'Final',
    'Match sheet.pdf',
    'Sign (copy).png',
    'Sign.png',
  ]);
  const moveFile = async () => {
    await coach.chooseMenuItem('Sign.png', 'Move to…');
    for (const way of ['Back', 'Open Matches']) {
      await coach.getButton(way).press('Enter');
      await expect(page.getByRole('dialog').getByRole('heading')).toBeFocused();
    }
    await page.getByRole('dialog').getByRole('button', { name: 'Final' }).click();
    await coach.getButton('Move here').click();
  };
  await expectSuccessAfterRefusal('Move', moveFile, ['Final', 'Match sheet.pdf', 'Sign (copy).png']);
  await expect(coach.getEntry('Final')).toContainText(/1 file(?!s)/);
  const deleteFolder = async () => {
    await coach.chooseMenuItem('Final', 'Delete');
    const yes = page.getByRole('alertdialog').getByRole('button', { name: 'Delete' });
    await expect(yes).toBeFocused();
    await yes.click();
  };
  await expectSuccessAfterRefusal('Delete', deleteFolder, ['Match sheet.pdf', 'Sign (copy).png']);
  await page.reload();
  await coach.expectEntryNames(names);
});

test('a coach can select several files and folders, and move or delete them together', async ({ page }) => {
  await page.setViewportSize({ width: 1440, height: 900 });
  const coach = await Library.signInAndOpen(page, 'coach');
  await coach.getEntry('Formation.svg').click();
  await coach.getEntry('Hugo’s volley.gif').click({ modifiers: ['Shift'] });
  await coach.getEntry('Home ground.jpg').click({ modifiers: ['Control'] });
  await coach.getEntry('Matches').click({ modifiers: ['Control'] });
  const chosen = ['Matches', 'Formation.svg', 'Hugo’s volley.gif'];
  await coach.expectEntryNames(chosen, coach.selectedEntries);

  const moves: object[] = [];
  page.on('request', request => request.url().endsWith('/Move') && moves.push(request.postDataJSON()));
  await coach.getEntry('Formation.svg').dragTo(coach.getEntry('Matches'));
  await coach.getEntry('Formation.svg').dragTo(coach.getEntry('Training'));
  await expect(page.getByText('3 items have been moved.')).toBeVisible();
  expect(moves).toMatchObject([{ to: folders.training }]);
  await expect(coach.uploadProgress).toHaveCount(0);

  const first = (await coach.getEntry('Squad list.docx').boundingBox())!;
  const last = (await coach.getEntry('Team chant.mp3').boundingBox())!;
  await page.mouse.move(last.x + 40, last.y + last.height + 40);
  await page.mouse.down();
  await page.mouse.move(last.x + 60, first.y + 40, { steps: 5 });
  await page.mouse.up();
  await coach.expectEntryNames(['Home ground.jpg', 'Team chant.mp3'], coach.selectedEntries);
  await page.click('#toolbar-actions-delete-btn');
  await expect(page.getByRole('alertdialog')).toContainText('2 items');
  await page.keyboard.press('Enter');
  await expect(coach.getEntry('Team chant.mp3')).toHaveCount(0);
  await expect(page.locator('zel-toolbar-actions')).toHaveCount(0);

  await coach.openFolder('Training');
  for (const name of chosen) await expect(coach.getEntry(name)).toBeVisible();
});

test('on a slow connection, the library opens only the dialog that the user has chosen last', async ({ page }) => {
  const coach = await Library.signInAndOpen(page, 'coach');
  const folderList = interceptNextRequest(page, '**/AllFolders');
  await coach.chooseMenuItem('Formation.svg', 'Move to…');
  await coach.chooseMenuItem('New kit.jpg', 'Move to…');
  await (await folderList).continue();
  await page.getByRole('dialog').getByRole('button', { name: 'Matches' }).click();
  await coach.getButton('Move here').click();
  await expect(coach.getEntry('New kit.jpg')).toHaveCount(0);
  await expect(coach.getEntry('Formation.svg')).toBeVisible();

  const sharing = interceptNextRequest(page, '**/LibraryFileSharing/*');
  await coach.chooseMenuItem('Formation.svg', 'Share');
  await coach.chooseMenuItem('Season plan.pdf', 'Rename');
  await Promise.all([page.waitForResponse('**/LibraryFileSharing/*'), (await sharing).continue()]);
  await page.keyboard.type('Plan');
  await page.keyboard.press('Enter');
  await expect(coach.getEntry('Plan.pdf')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
