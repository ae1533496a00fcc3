import { type Page, expect, startSession, test } from '../client';
import { press } from '../steps';

interface Edit {
  userName?: string;
  address: string;
  /** Leads to the page from there. */
  button?: string;
  field: string;
  save: string;
  request: { path: string; method: string };
  /** Leads away. */
  link: string;
}

const edits: Record<string, Edit> = {
  'an event': {
    address: 'zel/calendar',
    button: '#calendar-create-btn',
    field: 'Title',
    save: 'edit-event-page button:has-text("Save")',
    request: { path: 'CalendarEvent/Create', method: 'POST' },
    link: 'Wall',
  },
  'the team’s details': {
    address: 'team-settings/program-settings',
    field: 'City',
    save: '#program-settings-save-btn',
    request: { path: 'AdminkelProgram/UpdateSettings', method: 'PUT' },
    link: 'Users',
  },
  'the team’s features': {
    address: 'team-settings/features',
    field: 'Calendar',
    save: '#features-toolbar-save-btn',
    request: { path: 'ProgramFeatures', method: 'PUT' },
    link: 'Users',
  },
  'a group': {
    address: 'team-settings/groups',
    button: '#groups-view-create-btn',
    field: 'Group name',
    save: '#group-toolbar-submit-btn',
    request: { path: 'Group', method: 'POST' },
    link: 'Users',
  },
  'a user': {
    address: 'team-settings/users/user/117',
    field: 'First name',
    save: '#user-page-save-btn',
    request: { path: 'AdminkelPerson', method: 'PUT' },
    link: 'Features',
  },
  'a template': {
    userName: 'admin',
    address: 'org-settings/program-templates',
    field: 'Name for “Calendar”',
    save: '#page-toolbar-save-btn',
    request: { path: 'Template/Update', method: 'PUT' },
    link: 'Teams',
  },
};

for (const [name, { userName = 'coach', address, button, field, save, request, link }] of Object.entries(edits)) {
  test(`whoever leaves ${name} beside a slow save hears that it is on its way, and it arrives`, async ({
    page,
    turn,
  }) => {
    await startSession(page, userName);
    await page.goto(`/#/${address}`);
    if (button) await page.click(button);
    await page.getByRole('textbox', { name: field, exact: true }).fill('Bath');
    await turn('next', { ...request, delay: 2000 });
    const reply = replyTo(page, request);
    await page.click(save);
    await page.getByRole('link', { name: link, exact: true }).click();
    await expect(page.getByRole('alertdialog')).toHaveAccessibleName('Your changes are on their way');
    await press(page, 'Leave');
    expect((await reply).ok()).toBe(true);
  });
}

function replyTo(page: Page, { path, method }: Edit['request']) {
  return page.waitForResponse(reply => reply.url().endsWith(`/api/${path}`) && reply.request().method() === method);
}
