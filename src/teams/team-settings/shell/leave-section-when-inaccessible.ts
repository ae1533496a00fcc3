import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type ActivatedRouteSnapshot, NavigationEnd, Router } from '@angular/router';
import { select } from '@ngxs/store';
import { filter, map } from 'rxjs';
import { findFirstAllowedSection } from '~/admin/data/find-first-allowed-section';
import { TeamSettingsPrimaryMenuState } from '~/core/menu/team-settings-primary-menu.state';
import { FeaturePermissionSelectors } from '~/frame/data/feature-permission.selectors';
import { canOpenMenuItem } from '~/frame/data/menu-item-rules';
import type { PrimaryMenuItem } from '~/frame/data/primary-menu-item';
import { LandingPageService } from '~/frame/guards/landing-page.service';
import { leavePageWhenInaccessible } from '~/frame/shell/data/leave-page-when-inaccessible';
import { TeamEntry } from '~/frame/shell/data/team-entry';
import { TeamSettingsFallbackGuard } from '~/teams/team-settings/guards/team-settings-fallback.guard';

/**
 * Watches whether the user may still open the current section of the team's settings. If not, opens the first
 * accessible section, or else leaves the settings.
 */
export function leaveSectionWhenInaccessible() {
  const router = inject(Router);
  const team = inject(TeamEntry);
  const landing = inject(LandingPageService);
  const fallback = inject(TeamSettingsFallbackGuard);
  const menuItems = select(TeamSettingsPrimaryMenuState.items);
  const viewer = select(FeaturePermissionSelectors.viewer);
  const openMenuItem = toSignal(
    router.events.pipe(
      filter(event => event instanceof NavigationEnd),
      map(() => getMenuItemOfOpenRoute(router.routerState.snapshot.root)),
    ),
  );

  leavePageWhenInaccessible({
    isAccessible: () => canOpenMenuItem(openMenuItem(), viewer()),
    name: () => [...menuItems().values()].find(({ routerLink }) => router.url.startsWith(routerLink))?.label,
    leave: () => {
      const page = findFirstAllowedSection(viewer())
        ? fallback.getSectionUrlOrRedirect(viewer())
        : landing.redirectToLandingPage(viewer());
      if (page) team.forceClosePage(page);
    },
  });
}

function getMenuItemOfOpenRoute(root: ActivatedRouteSnapshot): PrimaryMenuItem | undefined {
  let route = root;
  while (route.firstChild) route = route.firstChild;
  return route.data['primaryMenuItem'];
}
