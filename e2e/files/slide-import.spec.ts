import { expect, test } from '../workbench';

test('a PDF from the library or the disk is converted into slides', async ({ page }) => {
  const slides = page.locator('[data-case="slides"] img');
  async function dropPdf(content: string) {
    const dataTransfer = await page.evaluateHandle(content => {
      const transfer = new DataTransfer();
      transfer.items.add(new File([content], 'Talk.pdf', { type: 'application/pdf' }));
      return transfer;
    }, content);
    await page.dispatchEvent('.zone', 'drop', { dataTransfer });
  }

  await page.goto('/#/workbench/slide-import');
  await page.getByRole('button', { name: 'Pick one' }).click();
  await page.getByLabel('Season plan.pdf').click();
  await page.getByRole('button', { name: 'Add' }).click();
  await expect(slides).toHaveCount(12);
  await expect(slides.last()).not.toHaveJSProperty('naturalWidth', 0);

  await dropPdf('No document');
  await expect(page.locator('output')).toHaveText('Error');
  await expect(slides).toHaveCount(0);

  await dropPdf('%PDF /Type /Page /Type /Page');
  await expect(slides).toHaveCount(2);
});
