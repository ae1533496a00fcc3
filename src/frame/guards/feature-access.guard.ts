import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { tap } from 'rxjs';
import { FeaturesApiService } from '~/core/session/features-api.service';
import { DirectoryApiService } from '~/shared/directories/data/directory-api.service';

/** Asks the server whether the user may open a feature's route. */
@Injectable({ providedIn: 'root' })
export class FeatureAccessGuard {
  private readonly api = inject(FeaturesApiService);

  canActivate({ data }: ActivatedRouteSnapshot) {
    const feature = data['primaryMenuItem'];
    if (!feature) return true;
    // From now on, `DirectoryApiService` works with the folders of this feature by default.
    return this.api.hasFeatureAccess(feature).pipe(tap(() => (DirectoryApiService.feature = feature)));
  }
}
