import { expectNoBarriers } from '../barriers';
import { type Page, expect, startSession, test } from '../client';
import { expectFocusShown, expectRoomToHit, phone } from '../controls';

type View = [userName: string, address: string, clicks: string[], sign: string];

const toContacts = ['#page-header-avatar', '#page-header-profile-btn', 'role=tab[name="Contacts"]'];
const toCard = 'roster-page >> text="Anton"';

/** Every page and open panel: who sees it at which address after which clicks, and what shows that it is there. */
const views: View[] = [
  ['', 'login', [], '#login-email-input'],
  ['', 'login', ['#login-email-submit-btn'], '.mat-form-field-invalid'],
  ['newcomer', 'manage-teams', [], '#management-selection-join-btn'],
  ['newcomer', 'manage-teams', ['#management-selection-join-btn'], 'enter-team-code'],
  ['coach', 'manage-teams/teams', [], '#teams-page-team-btn-11'],
  ['coach', 'manage-teams/teams', ['#teams-page-add-btn'], 'manage-sheet h1'],
  ['coach', 'manage-teams/teams', ['#team-tile-remove-btn-11'], 'zel-confirm-dialog'],
  ['coach', 'zel/dashboard', [], 'zel main h1'],
  ['coach', 'zel/dashboard', ['#program-select-menu-btn'], '#program-select-menu-team-12'],
  ['coach', 'zel/dashboard', ['#notification-icon-btn'], 'zel-notification-card'],
  ['coach', 'zel/dashboard', ['#notification-icon-btn', 'zel-notification-card .title'], 'mat-dialog-container h2'],
  ['coach', 'zel/dashboard', ['#page-header-avatar'], '#page-header-log-off-btn'],
  ['coach', 'zel/dashboard', ['#page-header-avatar', '#page-header-settings-btn'], 'zel-notifications-settings h2'],
  ['coach', 'zel/dashboard', ['#page-header-avatar', '#page-header-profile-btn'], '#firstName'],
  ['parent', 'zel/dashboard', ['#page-header-avatar', '#page-header-profile-btn', 'role=tab[name="Teams"]'], '.leave'],
  ['coach', 'zel/dashboard', ['#page-header-avatar', '#page-header-help-btn'], '#help-panel-title'],
  ['parent', 'zel/dashboard', ['#program-select-menu-btn', '#program-select-menu-team-13'], '.terms-panel h2'],
  ['player', 'zel/dashboard', [...toContacts, 'zel-user-relation .tile'], '.open .remove'],
  ['player', 'zel/dashboard', [...toContacts, '#user-relations-add-btn'], 'create-relation-dialog input'],
  ['coach', 'zel/roster', [toCard], 'user-advanced-info [contenteditable]'],
  ['coach', 'zel/roster', [toCard, 'user-advanced-footer .last'], 'zel-user-advanced-edit [contenteditable]'],
  ['coach', 'zel/library/my/1', [], 'zel-file-tile'],
  ['coach', 'zel/library/my/1', ['role=button[name="Show as a list"]'], '.entry-row'],
  ['coach', 'external/chat', [], 'chat-item'],
  ['coach', 'team-settings', [], 'role=heading[level=1]'],
  ['coach', 'zel/roster', [], 'roster-grid .row'],
  ['coach', 'team-settings/users', [], 'zel-users-grid .row'],
  ['coach', 'team-settings/users', ['#users-page-new-user-btn', '#users-page-menu-item-3'], 'zel-user-setup'],
  ['coach', 'team-settings/users', ['#join-code-fullscreen-btn'], 'zel-join-code-sheet'],
  ['coach', 'team-settings/program-settings', [], 'zel-field-toggle'],
  ['coach', 'team-settings/program-settings', ['#team-owner-transfer-ownership-btn'], '#change-owner-dialog-staff-112'],
  ['coach', 'team-settings/roles', [], 'zel-tile-item'],
  ['coach', 'team-settings/roles', ['tile-menu >> nth=3', 'text=View members'], 'zel-people-grid zel-tile-item'],
  [
    'coach',
    'team-settings/roles',
    ['tile-menu >> nth=3', 'role=menuitem[name="Delete"]'],
    'delete-role-dialog .person',
  ],
  ['coach', 'team-settings/roles/edit/112', [], 'zel-access-matrix mat-checkbox'],
  ['coach', 'team-settings/groups', [], 'zel-tile-item'],
  ['coach', 'team-settings/groups/edit/1', [], 'zel-tile-item'],
  ['coach', 'team-settings/groups/view/1', ['role=button[name="Show as a table"]'], 'zel-group-list .row'],
  ['coach', 'team-settings/users/user/117', [], 'zel-contact-tiles zel-tile-item'],
  ['coach', 'team-settings/users/user/132', ['zel-group-memberships .tap-area'], 'zel-group-info .member'],
  ['admin', 'org-settings', [], 'h1'],
  ['admin', 'org-settings/users', [], 'datatable-body-row'],
  [
    'admin',
    'org-settings/users/132',
    ['text=Password and access', 'zel-user-memberships mat-panel-title'],
    'zel-invitation-row',
  ],
  ['admin', 'org-settings/programs', [], 'datatable-body-row'],
  ['admin', 'org-settings/programs/0', [], '#program-attributes-template-select'],
  ['admin', 'org-settings/program-templates', ['zel-secondary-menu a'], 'zel-feature-details'],
  ['coach', 'team-settings/features', [], 'external-link'],
  ['admin', 'org-settings/time-zones', [], 'datatable-body-row'],
  ['admin', 'org-settings/notifications', [], 'datatable-body-row'],
  ['admin', 'org-settings/notifications', ['#page-toolbar-create-btn'], 'zel-editor [contenteditable]'],
];

const guide: View = ['coach', 'zel/dashboard', [], 'app-welcome-guide h2'];

const devices = { 'a wide screen': { viewport: { width: 1360, height: 820 } }, 'a phone': phone };

for (const [name, device] of Object.entries(devices)) {
  test.describe(`on ${name}, in both themes, nothing keeps anybody from using`, () => {
    test.use({ ...device, contextOptions: { reducedMotion: 'reduce' } });
    for (const view of views) {
      const [userName, address, clicks] = view;
      test([address, ...clicks, userName && `as ${userName}`].join(' '), ({ page }) => expectOpenPage(page, view));
    }

    test.describe('the guide', () => {
      test.use({ isNewcomer: true });
      test('as a newcomer', ({ page }) => expectOpenPage(page, guide));
    });
  });
}

async function expectOpenPage(page: Page, [userName, address, clicks, sign]: View) {
  if (userName) await startSession(page, userName);
  await page.goto(`/#/${address}`);
  for (const target of clicks) await page.click(target);
  await expect(page.locator(sign).first()).toBeVisible();
  await expectNoBarriers(page);
  if (page.viewportSize()!.width === phone.viewport.width) await expectRoomToHit(page);
  await expectFocusShown(page);
}
