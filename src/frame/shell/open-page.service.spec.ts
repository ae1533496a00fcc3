import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject, firstValueFrom } from 'rxjs';
import { OpenFeatureService } from './open-feature.service';
import { OpenPageService } from './open-page.service';
import { FeatureKind } from '~/core/enums/features';
import { PrimaryMenuState } from '~/core/menu/primary-menu.state';
import { FeatureState } from '~/core/session/features.state';
import { TeamsState } from '~/core/session/teams.state';
import { setUpSignedIn } from '~/testing/signed-in';

@Component({ template: '' })
class PageComponent {}

/** A page of team 1 is open when the person comes into team 2. */
function changeTeam(loadWall: () => Promise<typeof PageComponent>, loadRoster = loadWall) {
  TestBed.configureTestingModule({
    providers: [OpenPageService, { provide: OpenFeatureService, useValue: { feature: signal(FeatureKind.Empty) } }],
  });
  const { hold, workIn } = setUpSignedIn([FeatureState, PrimaryMenuState, TeamsState]);
  const router = TestBed.inject(Router);
  router.resetConfig([
    { path: 'zel/dashboard', loadComponent: loadWall },
    { path: 'zel/roster', loadComponent: loadRoster },
  ]);
  hold({ featureState: { feature: { programId: 1 }, isLoaded: true }, teamsState: { teams: [{ id: 1 }, { id: 2 }] } });
  const page = TestBed.inject(OpenPageService);
  expect(page.isReady()).toBe(true);
  workIn(2);
  hold({ featureState: { feature: { programId: 2 } } });
  return { page, router };
}

it('shows nothing of the former team when the new one’s wall doesn’t load, and tries again', async () => {
  const load = vi.fn().mockRejectedValueOnce(new Error('The network is gone')).mockResolvedValue(PageComponent);
  const { page } = changeTeam(load);
  await vi.waitFor(() => expect(page.isTeamMissing()).toBe(true));
  expect(page.isReady()).toBe(false);

  page.loadTeam();
  await vi.waitFor(() => expect(page.isReady()).toBe(true));
  expect(load).toHaveBeenCalledTimes(2);
});

it('shows nothing of the former team while the person opens another page than the wall', async () => {
  const wall = vi.fn(() => new Promise<never>(() => {}));
  const roster = new Subject<typeof PageComponent>();
  const { page, router } = changeTeam(wall, () => firstValueFrom(roster));
  await vi.waitFor(() => expect(wall).toHaveBeenCalled());
  const opened = router.navigateByUrl('/zel/roster');
  await new Promise(resolve => setTimeout(resolve));
  expect(page.isReady()).toBe(false);

  roster.next(PageComponent);
  await opened;
  expect(page.isReady()).toBe(true);
});
