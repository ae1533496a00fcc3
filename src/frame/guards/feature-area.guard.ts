import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { map } from 'rxjs';
import { LandingPageService } from './landing-page.service';
import type { FeatureKind } from '~/core/enums/features';
import { canOpenFeature } from '~/frame/data/feature-rules';

/** Lets only users with access to a feature open its pages. Redirects all others to another page. */
@Injectable({ providedIn: 'root' })
export class FeatureAreaGuard {
  private readonly landing = inject(LandingPageService);

  canActivate({ data }: ActivatedRouteSnapshot) {
    const feature = data['primaryMenuItem'] as FeatureKind;
    return this.landing
      .loadViewerRights()
      .pipe(map(viewer => canOpenFeature(feature, viewer) || this.landing.redirectToLandingPage(viewer)));
  }
}
