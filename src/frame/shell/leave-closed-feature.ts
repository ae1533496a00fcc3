import { type Signal, computed, effect, inject, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Store, select } from '@ngxs/store';
import { FeatureKind } from '~/core/enums/features';
import { SessionSelectors } from '~/core/session/session.selectors';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { FeaturePermissionSelectors } from '~/frame/data/feature-permission.selectors';
import { canOpenFeature } from '~/frame/data/feature-rules';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { LandingPageService } from '~/frame/guards/landing-page.service';

/** Leads away from the open feature when it is closed to the person. A page with unsaved changes asks first, and may stay. */
export function leaveClosedFeature(feature: Signal<FeatureKind>) {
  const store = inject(Store);
  const router = inject(Router);
  const landing = inject(LandingPageService);
  const translate = inject(TranslateService);
  const viewer = select(FeaturePermissionSelectors.viewer);
  const isTeamSettled = select(SessionSelectors.isTeamSettled);
  const isClosed = computed(
    () => isTeamSettled() && feature() !== FeatureKind.Empty && !canOpenFeature(feature(), viewer()),
  );

  function leave() {
    const name = store.selectSnapshot(PrimaryMenuItemsSelectors.labels).get(feature());
    store.dispatch(new ShowErrorToastr(translate.instant('FRAME.PAGE_CLOSED', { feature: name })));
    const page = landing.find(viewer());
    if (page) router.navigateByUrl(page);
  }

  effect(() => {
    if (isClosed()) untracked(leave);
  });
}
