import { createSelector } from '@ngxs/store';
import { DefaultTeamLogo } from './default-team-logo';
import { FeaturePermissionSelectors } from './feature-permission.selectors';
import { type Viewer, canViewFeature } from './feature-rules';
import { AppConstants } from '~/core/build/app-constants';
import { FeatureKind } from '~/core/enums/features';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import { PrimaryMenuState } from '~/core/menu/primary-menu.state';
import { MenuItem } from '~/core/models/menu-item';
import type { ProgramFeatures } from '~/core/models/program-features';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';

/** What the menu of the member area shows. */
export class PrimaryMenuItemsSelectors {
  static readonly showButton = createSelector(
    [FeaturePermissionSelectors.canViewTeamSettings],
    canView => canView && !AppConstants.isNative,
  );

  static readonly showLogo = createSelector(
    [CurrentTeamSelectors.team, PlatformSelectors.isMobile],
    (team, isMobile) => !!team && !isMobile,
  );

  static readonly teamLogo = createSelector([CurrentTeamSelectors.team], team => team?.logo || DefaultTeamLogo);

  static readonly availableItems = createSelector(
    [PrimaryMenuState.items, PrimaryMenuState.itemsWithNotifications, FeaturePermissionSelectors.viewer],
    (items, updated, viewer) =>
      [...items.values()]
        .filter(item => isAvailable(item.feature!, viewer))
        .map(
          item =>
            new MenuItem({
              ...item,
              label: ownLabel(item.feature!, viewer.features) || item.label,
              hasUpdates: updated.includes(item.feature!),
            }),
        ),
  );

  static readonly featureRoutes = createSelector(
    [PrimaryMenuState.items],
    items => new Map([...items].map(([feature, { routerLink }]) => [routerLink, feature])),
  );

  static readonly selectedFeature = createSelector([PrimaryMenuState.selectedFeature], feature => feature);
}

/** The chat is one for all teams: it needs one of them to have it. */
function isAvailable(feature: FeatureKind, viewer: Viewer) {
  return canViewFeature(feature, viewer) && (feature !== FeatureKind.Chat || !!viewer.features.chatInAnyProgramEnabled);
}

const labels: Partial<Record<FeatureKind, keyof ProgramFeatures>> = {
  [FeatureKind.Chat]: 'chatLabel',
  [FeatureKind.Dashboard]: 'dashboardLabel',
  [FeatureKind.Calendar]: 'calendarLabel',
  [FeatureKind.Roster]: 'rosterLabel',
  [FeatureKind.PositionsBoard]: 'positionsBoardLabel',
  [FeatureKind.Quiz]: 'quizLabel',
};

function ownLabel(feature: FeatureKind, features: Viewer['features']) {
  const label = labels[feature];
  return label && (features[label] as string | undefined);
}
