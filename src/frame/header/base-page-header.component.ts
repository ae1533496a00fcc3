import { Directive, type Signal, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Actions, Store, ofActionDispatched, select } from '@ngxs/store';
import { merge } from 'rxjs';
import { availabilityChoices } from './availability-choices';
import { Failures } from '~/core/api/failures';
import { AppConstants } from '~/core/build/app-constants';
import { BuildConfiguration } from '~/core/build/build-configuration';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { AppKind } from '~/core/enums/layout';
import type { AvailabilityStatus } from '~/core/enums/people';
import { BrowserHelper } from '~/core/helpers/browser.helper';
import { InfoSidenavService } from '~/core/layout/info-sidenav.service';
import { LayoutState } from '~/core/layout/layout.state';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import { PageExitService } from '~/core/navigation/page-exit.service';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import * as CurrentUserActions from '~/core/session/current-user.actions';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { SessionSelectors } from '~/core/session/session.selectors';
import { TeamsSelectors } from '~/core/session/teams.selectors';
import { BaseComponent } from '~/core/store/base.component';
import { ThemeSelectors } from '~/core/theme/theme.selectors';
import { ChangeTheme } from '~/core/theme/zel-theme.actions';
import { SearchingInFeatureSearch } from '~/frame/data/feature-search.actions';
import { FeatureSearchState } from '~/frame/data/feature-search.state';
import { communicationHubGuide } from '~/frame/tour/data/frame-guides';
import { HubStateSelectors } from '~/hub/hub-state.selectors';
import { LinkOpener } from '~/native/link-opener';
import { SetOnlySettingsOpened } from '~/notifications/notifications.actions';

/** What the headers of all signed-in areas know and do. */
@Directive()
export abstract class BasePageHeaderComponent extends BaseComponent {
  protected readonly store = inject(Store);
  private readonly panels = inject(InfoSidenavService);
  private readonly linkOpener = inject(LinkOpener);
  private readonly failures = inject(Failures);
  private readonly pageExit = inject(PageExitService);

  /** Left open, bell and team switcher show in the areas of a team. */
  readonly showBellInput = input<boolean>(undefined, { alias: 'showBell' });
  readonly showTeamSelectInput = input<boolean>(undefined, { alias: 'showTeamSelect' });
  readonly showLogo = input(false);
  readonly hideSettings = input(false);
  readonly showToggleMenu = input(false);
  readonly showChat = input(true);

  private readonly user = select(CurrentUserSelectors.user);
  protected readonly currentUserId = computed(() => this.user()?.id);
  protected readonly letters = computed(() => this.user()?.initials);
  protected readonly photo = computed(() => this.user()?.photo);
  protected readonly availabilityStatus = computed(() => this.user()?.availabilityStatus);
  protected readonly statuses = availabilityChoices;

  protected readonly isMobile = select(PlatformSelectors.isMobile);
  protected readonly isLightTheme = select(ThemeSelectors.isLightTheme);
  protected readonly menuClassList = computed(() => `page-header-menu${this.isMobile() ? ' mobile' : ''}`);
  protected readonly supportLink = BuildConfiguration.settings.supportLink;
  protected readonly communicationHubGuide = communicationHubGuide;

  private readonly isNative = AppConstants.isNative;
  private readonly applicationModule = select(LayoutState.applicationModule);
  private readonly isInOrganisation = computed(() => this.applicationModule() === AppKind.adminQv);
  private readonly isInTeam = computed(() => !!this.applicationModule() && !this.isInOrganisation());
  private readonly isAdministrator = computed(() => !this.isNative && !!this.user()?.isAdmin);

  protected readonly showBell = computed(() => this.showBellInput() ?? this.isInTeam());
  protected readonly showTeamSelect = computed(() => this.showTeamSelectInput() ?? this.isInTeam());
  protected readonly showManageTeams = computed(() => this.isAdministrator() && this.isInOrganisation());
  protected readonly showAdminQv = computed(() => this.isAdministrator() && !this.isInOrganisation());
  protected readonly showSettings = computed(() => !this.hideSettings() && !this.isInOrganisation());
  protected readonly showDownload = !this.isNative && !AppConstants.isDesktopShell && !BrowserHelper.isTouchDevice();

  protected readonly isTeamSettled = select(SessionSelectors.isTeamSettled);
  private readonly team = select(CurrentTeamSelectors.team);
  protected readonly currentTeam = computed(() => (this.isTeamSettled() ? this.team() : null));
  protected readonly teamsExceptCurrent = select(TeamsSelectors.teamsExceptCurrent);

  /** The last term that the header's search has sent. */
  protected readonly searchTerm = signal('');
  protected readonly featureLabel = select(FeatureSearchState.featureLabel);
  protected readonly showSearch = select(FeatureSearchState.showSearch);
  protected readonly searchDebounceTime = select(FeatureSearchState.searchDebounceTime);
  private readonly hasSearchHint = select(FeatureSearchState.showSearchHint);
  protected readonly showSearchHint = computed(() => this.hasSearchHint() && [1, 2].includes(this.searchTerm().length));

  protected abstract readonly notificationsCount: Signal<number>;
  protected abstract onProfile(): void;
  protected abstract onHelp(): void;

  constructor() {
    super();
    const teamSwitches = inject(Actions).pipe(ofActionDispatched(CurrentUserActions.SetCurrentTeamForUser));
    this.subscriptions.push(merge(inject(Router).events, teamSwitches).subscribe(() => this.searchTerm.set('')));
  }

  goToAdminQv() {
    this.pageExit.leaveFor(AppConstants.adminQvPath);
  }

  goToManageTeams() {
    this.pageExit.leaveFor(AppConstants.manageTeamsPath);
  }

  /** The click goes on: where the platform opens no links itself, the browser follows this one. */
  openSupportLink() {
    if (this.linkOpener.opensLinks) this.linkOpener.open(this.supportLink).catch(() => undefined);
  }

  onSettings() {
    this.store.dispatch(new SetOnlySettingsOpened(true));
    this.panels.toggleNotificationSettingsPanel(true);
  }

  onDownloadApp() {
    this.pageExit.leaveFor(AppConstants.downloadAppPath);
  }

  onChangeAvailableStatus(status: AvailabilityStatus) {
    if (status === this.availabilityStatus()) return;
    const key = 'PAGE_TOOLBAR.AVAILABILITY_FAILED';
    // While the hub is away the action sends nothing, and succeeds.
    if (this.store.selectSnapshot(HubStateSelectors.isDisconnected)) this.failures.tell('No connection', key);
    this.store
      .dispatch(new CurrentUserActions.UpdateAvailabilityStatusForUser(status))
      .pipe(this.failures.say(key))
      .subscribe();
  }

  onSearchChanged(term: string) {
    this.searchTerm.set(term);
    this.store.dispatch(new SearchingInFeatureSearch(term));
  }

  onChangeTheme() {
    this.store.dispatch(new ChangeTheme());
  }

  /** The area's shell leads to the sign-in page once the server has ended the session. */
  onLogout() {
    LocalStorageService.setRememberMe('false');
    this.store
      .dispatch(new CurrentUserActions.CurrentUserLogout())
      .pipe(this.failures.say('PAGE_TOOLBAR.LOG_OFF_FAILED'))
      .subscribe();
  }
}
