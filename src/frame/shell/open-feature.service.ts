import { Injectable, inject, signal } from '@angular/core';
import { type ActivatedRouteSnapshot, NavigationEnd, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Actions, Store, ofActionDispatched, ofActionSuccessful, select } from '@ngxs/store';
import { filter, merge } from 'rxjs';
import { isMenuFolded } from './menu-folding';
import { FeatureKind } from '~/core/enums/features';
import { SetPrimaryMenuItem } from '~/core/menu/primary-menu.actions';
import { type FeatureSearchData, featureSearchData, noFeatureSearch } from '~/frame/data/feature-search-data';
import { RecalculateFeatureSearchData, SetFeatureSearchData } from '~/frame/data/feature-search.actions';
import { featureTable } from '~/frame/data/feature-table';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { InitialLoadPosts } from '~/wall/data/dashboard.actions';

/** Follows the address and tells menu and header which feature is open. */
@Injectable()
export class OpenFeatureService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly actions$ = inject(Actions);
  private readonly translate = inject(TranslateService);

  private readonly featureRoutes = select(PrimaryMenuItemsSelectors.featureRoutes);
  readonly feature = signal(FeatureKind.Empty);

  follow() {
    const opened = this.router.events.pipe(filter(event => event instanceof NavigationEnd));
    const subscription = opened.subscribe(() => this.announce(this.featureOfRoute()));
    subscription.add(
      this.store
        .select(PrimaryMenuItemsSelectors.featureRoutes)
        .subscribe(() => this.announce(this.featureAt(this.router.url))),
    );
    subscription.add(
      merge(
        this.actions$.pipe(ofActionSuccessful(InitialLoadPosts)),
        this.actions$.pipe(ofActionDispatched(RecalculateFeatureSearchData)),
      ).subscribe(() => this.store.dispatch(new SetFeatureSearchData(this.searchData(this.feature())))),
    );
    return subscription;
  }

  featureAt(address: string) {
    const [route = ''] = /^\/zel\/[\w-]+/i.exec(address) ?? [];
    return this.featureRoutes().get(route) ?? FeatureKind.Empty;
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
    const { hasSearch, searchLabel } = featureTable[feature] ?? {};
    const isInnerPage = isMenuFolded(this.router.url, feature, true);
    const key = searchLabel?.(this.store);
    const label = key
      ? this.translate.instant(key)
      : this.store.selectSnapshot(PrimaryMenuItemsSelectors.labels).get(feature);
    return featureSearchData(feature, label ?? '', !isInnerPage && !!hasSearch?.(this.store));
  }
}
