import type { Locator } from '@playwright/test';
import { type Page, expect } from '../client';

/** One of an editor's lists: a position, or "People". */
export const listOf = (page: Page, name: string) => page.getByRole('group', { name, exact: true });

export const personIn = (list: Locator, name: string) => list.getByRole('button', { name });

/** Puts somebody in front of whoever is named, or behind the last of a list. */
export async function carry(page: Page, person: Locator, to: Locator) {
  await carryOver(page, person, to);
  await putDown(page);
}

export async function carryOver(page: Page, person: Locator, to: Locator) {
  await person.hover();
  await page.mouse.down();
  const { x, y, width, height } = (await to.boundingBox())!;
  await page.mouse.move(x + width / 2, y + height - 20, { steps: 8 });
}

export async function putDown(page: Page) {
  await page.mouse.up();
  await expect(page.locator('.cdk-drag-preview')).toHaveCount(0);
}
