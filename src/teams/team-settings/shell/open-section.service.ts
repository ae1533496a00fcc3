import { Injectable, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MatDialog } from '@angular/material/dialog';
import { NavigationEnd, Router } from '@angular/router';
import { dispatch, select } from '@ngxs/store';
import { filter } from 'rxjs';
import { TeamSettingsFallbackGuard } from '../guards/team-settings-fallback.guard';
import { TeamSettingsRoute } from '~/core/enums/routes';
import { SetIsDisableGuard } from '~/core/layout/have-changes.actions';
import { SessionSelectors } from '~/core/session/session.selectors';
import { StartupResolver } from '~/core/start/startup.resolver';
import { FeaturePermissionSelectors } from '~/frame/data/feature-permission.selectors';

const vacantUrl = `/${TeamSettingsRoute.Root}/${TeamSettingsRoute.Vacant}`;

/**
 * No call of a section names its team, so nothing opened for one team may outlive it. Between two teams the router
 * shows no section at all; the next one then opens as on a first visit, with its guards and loads.
 */
@Injectable()
export class OpenSectionService {
  private readonly router = inject(Router);
  private readonly startup = inject(StartupResolver);
  private readonly dialog = inject(MatDialog);
  private readonly sheet = inject(MatBottomSheet);
  private readonly fallback = inject(TeamSettingsFallbackGuard);
  private readonly disableGuard = dispatch(SetIsDisableGuard);

  private readonly isTeamSettled = select(SessionSelectors.isTeamSettled);
  private readonly viewer = select(FeaturePermissionSelectors.viewer);
  private readonly isVacant = signal(false);

  readonly isReady = computed(() => this.isTeamSettled() && !this.isVacant());
  /** The team, or its first section, didn't load. */
  readonly isTeamMissing = linkedSignal({ source: this.isTeamSettled, computation: () => false });

  constructor() {
    this.router.events
      .pipe(
        filter(event => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(({ urlAfterRedirects }) => this.isVacant.set(urlAfterRedirects === vacantUrl));
    effect(() => {
      // Whoever changed the team may be opening one of its pages already.
      const isOpening = !!this.router.currentNavigation();
      const isWanted = this.isVacant() && !this.isTeamMissing();
      if (this.isTeamSettled() && isWanted && !isOpening) untracked(() => this.openFirst());
    });
  }

  /** Without a question: the edits can't be saved any more. */
  close() {
    this.dialog.closeAll();
    this.sheet.dismiss();
    this.disableGuard(true);
    this.router.navigateByUrl(vacantUrl, { skipLocationChange: true }).finally(() => this.disableGuard(false));
  }

  loadTeam() {
    this.isTeamMissing.set(false);
    this.startup.resolve().subscribe({ error: () => this.isTeamMissing.set(true) });
  }

  private async openFirst() {
    const section = this.fallback.leadOn(this.viewer());
    const isOpened = section && (await this.router.navigateByUrl(section, { replaceUrl: true }).catch(() => null));
    if (isOpened === null) this.isTeamMissing.set(true);
    else if (!isOpened && !this.router.currentNavigation()) this.isVacant.set(false);
  }
}
