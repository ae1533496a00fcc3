import { expect, test } from '../workbench';

test.beforeEach(({ page }) => page.goto('/#/workbench/quiz-drawing'));

test('selecting a rotated page of a document saves the page as a rotated picture', async ({ page }) => {
  const author = page.locator('[data-case="author"]');
  const dialog = page.getByRole('dialog', { name: 'Select a page' });
  const pages = dialog.locator('zel-slide-select');
  const dataTransfer = await page.evaluateHandle(createPdfTransfer, 200);
  await author.getByRole('button').dispatchEvent('drop', { dataTransfer });
  await expect(dialog.getByRole('button', { name: 'Select' })).toBeVisible();
  await expect(dialog.getByRole('button', { name: 'Previous page' })).toBeHidden();
  for (let step = 0; step < 5; step++) await dialog.getByRole('button', { name: 'Next page' }).click();
  await expect(pages).toHaveCount(5);
  await expect(dialog.getByRole('img', { name: 'Page 6' })).toBeVisible();

  await dialog.getByRole('button', { name: 'Rotate left' }).click();
  await dialog.getByRole('button', { name: 'Select' }).click();
  await expect(author.locator('output')).toHaveText(/^\/api\/File\/Preview\/\d+$/);
  const size = await page.evaluate(readImageSize, (await author.locator('output').textContent())!);
  expect(size).toEqual([842, 595]);
});

test('the dialog for selecting pages of a document disables pages that failed to load', async ({
  page,
  controlServer,
}) => {
  const contents = [999, 902, 903].map(id => ({ content: `/api/File/Preview/${id}` }));
  await controlServer('next', { path: 'FileParse/GetSlides/*', body: contents, times: 2 });
  const bench = page.locator('[data-case="dialogs"]');
  const openPageSelection = () => bench.getByRole('button', { name: 'Select pages' }).click();
  const selectButton = page.getByRole('button', { name: 'Select', exact: true });
  const selectAllCheckbox = page.getByLabel('Select all');
  await openPageSelection();
  await page.keyboard.press('Escape');
  await expect(bench.locator('output')).toHaveText('undefined');

  await openPageSelection();
  await expect(page.getByText('2 of 3 pages selected')).toBeVisible();
  await expect(page.getByLabel('Page 1')).toBeDisabled();
  await selectAllCheckbox.uncheck();
  await expect(selectButton).toBeDisabled();
  await page.getByRole('img', { name: 'Page 2' }).click();
  await expect(selectAllCheckbox).not.toBeChecked();
  await selectButton.click();
  await expect(bench.locator('output')).toHaveText('1');
});

test('the page selection offers a retry if the document couldn’t be split into pages', async ({
  page,
  controlServer,
}) => {
  await controlServer('next', { path: 'FileParse/ParseFile', status: 500 });
  await page.getByRole('button', { name: 'Select pages' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('4 of 4 pages selected')).toBeVisible();
});

function createPdfTransfer(pageCount: number) {
  const transfer = new DataTransfer();
  const content = `%PDF ${'/Type /Page '.repeat(pageCount)}`;
  transfer.items.add(new File([content], 'Manual.PDF', { type: 'application/pdf' }));
  return transfer;
}

async function readImageSize(path: string) {
  const image = new Image();
  image.src = path;
  await image.decode();
  return [image.naturalWidth, image.naturalHeight];
}
