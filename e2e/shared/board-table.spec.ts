import type { Locator } from '@playwright/test';
import { expect, test } from '../workbench';

const getColumnPositions = (cells: Locator) =>
  cells.evaluateAll(all => all.map(cell => Math.round(cell.getBoundingClientRect().x)));

test('the columns of a table are aligned with their headings, whatever they contain', async ({ page }) => {
  await page.goto('/#/workbench/board-table');
  await expect(page.getByRole('table')).toHaveCount(2);
  for (const table of await page.getByRole('table').all()) {
    const headings = await getColumnPositions(table.getByRole('columnheader'));
    for (const row of await table.locator('zel-table-list:has(mat-checkbox)').all()) {
      // The last cell of a row contains the menu and has no heading.
      expect((await getColumnPositions(row.getByRole('cell'))).slice(0, headings.length)).toEqual(headings);
    }
  }
});
