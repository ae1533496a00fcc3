import { northHarbour } from '../../server/data/teams';
import { type Page, expect, startSession } from '../client';

export const getProfilePanel = (page: Page) => page.locator('zel-profile-panel');

export async function openTeamAs(page: Page, userName: string, teamId = northHarbour) {
  await startSession(page, userName);
  await page.request.put(`/api/Authorization/SetProgram/${teamId}`);
  await page.goto('/#/zel/dashboard');
  await expect(page.locator('zel main')).toHaveAttribute('aria-busy', 'false');
}

export async function openProfile(page: Page, tab = 'Account') {
  await page.click('#page-header-avatar');
  await page.click('#page-header-profile-btn');
  await page.getByRole('tab', { name: tab }).click();
}

export async function closeProfile(page: Page) {
  await page.click('#profile-panel-close-btn');
  await expect(getProfilePanel(page)).toHaveCount(0);
}
