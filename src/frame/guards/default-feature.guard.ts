import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import { LandingPageService } from './landing-page.service';

/** The member area opened without a feature. */
@Injectable({ providedIn: 'root' })
export class DefaultFeatureGuard {
  private readonly landing = inject(LandingPageService);

  canActivate() {
    return this.landing.viewer().pipe(map(viewer => this.landing.find(viewer)));
  }
}
