import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { map } from 'rxjs';
import { TeamSettingsFallbackGuard } from './team-settings-fallback.guard';
import { canOpenMenuItem } from '~/frame/data/menu-item-rules';
import { LandingPageService } from '~/frame/guards/landing-page.service';

/** Stands before every section; its route names the section as `primaryMenuItem`. */
@Injectable({ providedIn: 'root' })
export class TeamSettingsSectionGuard {
  private readonly landing = inject(LandingPageService);
  private readonly fallback = inject(TeamSettingsFallbackGuard);

  canActivate({ data }: ActivatedRouteSnapshot) {
    return this.landing
      .viewer()
      .pipe(map(viewer => canOpenMenuItem(data['primaryMenuItem'], viewer) || this.fallback.leadOn(viewer)));
  }
}
