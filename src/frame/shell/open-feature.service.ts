import { Injectable, inject, signal } from '@angular/core';
import { type ActivatedRouteSnapshot, NavigationEnd, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Actions, Store, ofActionDispatched, ofActionSuccessful } from '@ngxs/store';
import { filter, merge } from 'rxjs';
import { FeatureKind } from '~/core/enums/features';
import { SetPrimaryMenuItem } from '~/core/menu/primary-menu.actions';
import { FILEMANAGER_STATE } from '~/files/library/data/library.token';
import { type FeatureSearchData, featureSearchData, noFeatureSearch } from '~/frame/data/feature-search-data';
import { RecalculateFeatureSearchData, SetFeatureSearchData } from '~/frame/data/feature-search.actions';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { isRosterEmpty } from '~/people/roster/data/is-roster-empty';
import { ROSTER_STATE } from '~/people/roster/data/roster.token';
import { InitialLoadPosts } from '~/wall/data/dashboard.actions';

/** Texts that name a feature in the search field, where the team can't name it itself. */
const searchLabels = new Map([
  [FeatureKind.Library, 'LIBRARY.NAME'],
  [FeatureKind.Chat, 'CHAT.LABEL'],
]);

/** Follows the address and tells menu and header which feature is open. */
@Injectable()
export class OpenFeatureService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly actions$ = inject(Actions);
  private readonly translate = inject(TranslateService);

  readonly feature = signal(FeatureKind.Empty);

  follow() {
    const opened = this.router.events.pipe(filter(event => event instanceof NavigationEnd));
    const subscription = opened.subscribe(() => this.announce(this.featureOfRoute()));
    subscription.add(
      this.store.select(PrimaryMenuItemsSelectors.featureRoutes).subscribe(routes => {
        const [address = ''] = /^\/zel\/[\w-]+/i.exec(this.router.url) ?? [];
        this.announce(routes.get(address) ?? FeatureKind.Empty);
      }),
    );
    subscription.add(
      merge(
        this.actions$.pipe(ofActionSuccessful(InitialLoadPosts)),
        this.actions$.pipe(ofActionDispatched(RecalculateFeatureSearchData)),
      ).subscribe(() => this.store.dispatch(new SetFeatureSearchData(this.searchData(this.feature())))),
    );
    return subscription;
  }

  private announce(feature: FeatureKind) {
    this.feature.set(feature);
    this.store.dispatch([new SetPrimaryMenuItem(feature), new SetFeatureSearchData(this.searchData(feature))]);
  }

  private featureOfRoute(): FeatureKind {
    let route: ActivatedRouteSnapshot = this.router.routerState.snapshot.root;
    while (route.firstChild) route = route.firstChild;
    return route.data['primaryMenuItem'] ?? FeatureKind.Empty;
  }

  private searchData(feature: FeatureKind): FeatureSearchData {
    if (feature === FeatureKind.Empty) return noFeatureSearch;
    const label = searchLabels.has(feature)
      ? this.translate.instant(searchLabels.get(feature)!)
      : this.store.selectSnapshot(PrimaryMenuItemsSelectors.labels).get(feature);
    return featureSearchData(feature, label ?? '', this.hasSearch(feature));
  }

  /** The slices of library and roster come with their pages. */
  private hasSearch(feature: FeatureKind) {
    if (feature === FeatureKind.Library) return !this.store.selectSnapshot(FILEMANAGER_STATE)?.showEmptyState;
    if (feature === FeatureKind.Roster) return !isRosterEmpty(this.store.selectSnapshot(ROSTER_STATE));
    return feature === FeatureKind.Chat;
  }
}
