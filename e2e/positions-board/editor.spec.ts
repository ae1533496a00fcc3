import { type Locator, type Page, expect, startSession, test } from '../client';

const save = (page: Page) => page.click('#editable-positions-board-save-btn');
const title = (page: Page) => page.locator('zel-toolbar-edit input');
const position = (page: Page, name: string) => page.getByRole('group', { name, exact: true });
const personIn = (list: Locator, name: string) => list.getByRole('button', { name });
const team = (page: Page) => position(page, 'People');

test.beforeEach(({ page }) => startSession(page, 'coach'));

test('by mouse, a coach lays out a board and finds it again as it was', async ({ page, turn }) => {
  await page.goto('/#/zel/positions-board/create');
  await title(page).fill('Cup final');
  for (const name of ['Keeper', 'Libero', 'Wing', 'Bench']) await addPosition(page, name);
  await carry(page, personIn(team(page), 'Anton Volkov'), position(page, 'Keeper'));
  await carry(page, personIn(team(page), 'Dario Conti'), position(page, 'Keeper'));
  await carry(page, personIn(team(page), 'Elias Moreau'), personIn(position(page, 'Keeper'), 'Anton Volkov'));
  await expectBoard(page, { Keeper: ['Elias Moreau', 'Anton Volkov', 'Dario Conti'], Libero: [], Wing: [], Bench: [] });

  await carry(page, personIn(position(page, 'Keeper'), 'Dario Conti'), position(page, 'Libero'));
  await carry(page, personIn(team(page), 'Dario Conti'), position(page, 'Libero'));
  await carry(page, personIn(position(page, 'Keeper'), 'Anton Volkov'), team(page));
  await expectBoard(page, { Keeper: ['Elias Moreau'], Libero: ['Dario Conti'], Wing: [], Bench: [] });

  await choose(page, 'Libero', 'Duplicate');
  await choose(page, 'Bench', 'Delete');
  await page.getByRole('button', { name: 'Nobody assigned' }).click();
  await page.getByRole('button', { name: /^Goalkeepers/ }).click();
  await page.locator('assign-bottom-sheet').getByRole('button', { name: 'Save' }).click();

  await turn('next', { path: 'PositionsBoard', method: 'POST', status: 500 });
  await save(page);
  await expect(page.locator('.toast-error')).toBeVisible();
  await save(page);
  await page.getByText('Cup final').first().dblclick();
  await expect(title(page)).toHaveValue('Cup final');
  await expectBoard(page, {
    Keeper: ['Elias Moreau'],
    Libero: ['Dario Conti'],
    Wing: [],
    'Libero (copy)': ['Dario Conti'],
  });
  await expect(page.getByRole('button', { name: /people assigned/ })).toBeVisible();
});

async function addPosition(page: Page, name: string) {
  await page.getByRole('button', { name: 'Add position' }).click();
  await page.keyboard.type(name);
}

async function choose(page: Page, name: string, entry: string) {
  await position(page, name).getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

/** Puts somebody in front of whoever is named, or behind the last of a position. */
async function carry(page: Page, person: Locator, to: Locator) {
  await person.hover();
  await page.mouse.down();
  const { x, y, width, height } = (await to.boundingBox())!;
  await page.mouse.move(x + width / 2, y + height - 20, { steps: 8 });
  await page.mouse.up();
  await expect(page.locator('.cdk-drag-preview')).toHaveCount(0);
}

async function expectBoard(page: Page, people: Record<string, string[]>) {
  const read = () =>
    page
      .locator('position-card')
      .evaluateAll(cards =>
        Object.fromEntries(
          cards.map(card => [
            card.querySelector('input')!.value,
            [...card.querySelectorAll('person-tile .name')].map(name => name.textContent),
          ]),
        ),
      );
  await expect.poll(read).toEqual(people);
}
