import { Injectable, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Store, select } from '@ngxs/store';
import { filter } from 'rxjs';
import { OpenFeatureService } from './open-feature.service';
import { FeatureKind } from '~/core/enums/features';
import { FeatureRoute } from '~/core/enums/routes';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { SessionSelectors } from '~/core/session/session.selectors';
import { StartupResolver } from '~/core/start/startup.resolver';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { FeaturePermissionSelectors } from '~/frame/data/feature-permission.selectors';
import { canOpenFeature } from '~/frame/data/feature-rules';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { LandingPageService } from '~/frame/guards/landing-page.service';

/** Replaces the open page when it was opened for another team, or is no longer open to the person. */
@Injectable()
export class OpenPageService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly startup = inject(StartupResolver);
  private readonly landing = inject(LandingPageService);
  private readonly translate = inject(TranslateService);

  private readonly feature = inject(OpenFeatureService).feature;
  private readonly viewer = select(FeaturePermissionSelectors.viewer);
  private readonly isTeamSettled = select(SessionSelectors.isTeamSettled);
  private readonly teamId = select(CurrentUserSelectors.currentTeamId);
  private readonly pageTeamId = signal(this.teamId());
  private readonly isForOtherTeam = computed(() => this.pageTeamId() !== this.teamId());

  readonly isReady = computed(() => this.isTeamSettled() && !this.isForOtherTeam());
  /** The team, or its first page, didn't load. */
  readonly isTeamMissing = linkedSignal({ source: this.isTeamSettled, computation: () => false });
  private readonly isClosed = computed(
    () => this.isReady() && this.feature() !== FeatureKind.Empty && !canOpenFeature(this.feature(), this.viewer()),
  );

  constructor() {
    this.router.events
      .pipe(
        filter(event => event instanceof NavigationEnd && this.isTeamSettled()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.pageTeamId.set(this.teamId()));
    effect(() => {
      // Whoever changed the team may be opening one of its pages already.
      const isOpening = !!this.router.currentNavigation();
      const isWanted = this.isForOtherTeam() && !this.isTeamMissing();
      if (this.isTeamSettled() && isWanted && !isOpening) untracked(() => this.openWall());
    });
    effect(() => {
      if (this.isClosed()) untracked(() => this.leaveClosedPage());
    });
  }

  loadTeam() {
    this.isTeamMissing.set(false);
    this.startup.resolve().subscribe({ error: () => this.isTeamMissing.set(true) });
  }

  /** The wall comes first in a team; its guard knows where to go when it is closed. */
  private openWall() {
    const teamId = this.teamId();
    this.router.navigate([FeatureRoute.Root, FeatureRoute.Dashboard]).then(
      () => {
        // The person may be opening another page meanwhile.
        if (!this.router.currentNavigation()) this.pageTeamId.set(teamId);
      },
      () => this.isTeamMissing.set(true),
    );
  }

  /** A page with unsaved changes asks first, and may stay. */
  private leaveClosedPage() {
    const feature = this.store.selectSnapshot(PrimaryMenuItemsSelectors.labels).get(this.feature());
    this.store.dispatch(new ShowErrorToastr(this.translate.instant('FRAME.PAGE_CLOSED', { feature })));
    const page = this.landing.find(this.viewer());
    if (page) this.router.navigateByUrl(page);
  }
}
