import { type Signal, inject } from '@angular/core';
import { Router } from '@angular/router';
import { select } from '@ngxs/store';
import { leavePageWhenInaccessible } from './data/leave-page-when-inaccessible';
import { FeatureKind } from '~/core/enums/features';
import { FeaturePermissionSelectors } from '~/frame/data/feature-permission.selectors';
import { canOpenFeature } from '~/frame/data/feature-rules';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { LandingPageService } from '~/frame/guards/landing-page.service';

/**
 * Leaves the open feature when the user loses access to it. On a page with unsaved changes, the user may choose to
 * stay.
 */
export function leaveFeatureWhenInaccessible(feature: Signal<FeatureKind>) {
  const router = inject(Router);
  const landing = inject(LandingPageService);
  const labels = select(PrimaryMenuItemsSelectors.labels);
  const viewer = select(FeaturePermissionSelectors.viewer);

  leavePageWhenInaccessible({
    isAccessible: () => feature() === FeatureKind.Empty || canOpenFeature(feature(), viewer()),
    name: () => labels().get(feature()),
    leave: () => {
      const page = landing.redirectToLandingPage(viewer());
      if (page) router.navigateByUrl(page);
    },
  });
}
