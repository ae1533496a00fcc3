import { expect, test } from '../workbench';

test('buttons that don’t fit into the page toolbar are in its menu', async ({ page }) => {
  await page.goto('/#/workbench/page-toolbar');
  const toolbar = page.locator('[data-case=everything] zel-page-toolbar');
  const getMenuEntry = (name: string) => page.getByRole('menu').getByText(name, { exact: true });
  await expect(toolbar.getByRole('button')).toHaveCount(6);
  for (const name of ['Duplicate', 'Make private', 'Visible to staff only', 'Delete', 'Delete permanently']) {
    await toolbar.getByRole('button', { name: 'More' }).click();
    await getMenuEntry(name).click();
  }
  await expect(page.locator('output')).toHaveText('duplicate,makePrivate,changeStatus true,delete,deletePermanently');

  await toolbar.getByRole('button', { name: 'More' }).click();
  await expect(page.getByRole('menuitem', { name: 'Print' })).toBeDisabled();
  await expect(page.getByRole('menuitemradio', { checked: true })).toContainText('Visible to staff only');
  await expect(getMenuEntry('Make public')).toBeVisible();
});
