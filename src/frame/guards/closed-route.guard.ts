import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { FeatureRoute } from '~/core/enums/routes';

/** Keeps a reserved address closed: the open page stays. */
@Injectable({ providedIn: 'root' })
export class ClosedRouteGuard {
  private readonly router = inject(Router);

  /** There is no page to stay on when the client starts with the address. */
  canActivate() {
    return this.router.navigated ? false : this.router.createUrlTree([FeatureRoute.Root]);
  }
}
