import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { FeaturesApiService } from '~/core/session/features-api.service';

/** Asks the server whether a feature's route may open. */
@Injectable({ providedIn: 'root' })
export class FeatureAccessGuard {
  private readonly api = inject(FeaturesApiService);

  canActivate({ data }: ActivatedRouteSnapshot) {
    const feature = data['primaryMenuItem'];
    return feature ? this.api.hasFeatureAccess(feature) : true;
  }
}
