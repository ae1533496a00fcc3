import { type Viewer, canOpenFeature } from './feature-rules';
import { PrimaryMenuItem } from './primary-menu-item';
import { PermissionSection } from '~/core/enums/access';
import { FeatureKind } from '~/core/enums/features';

const teamSettingsSections = new Map([
  [PrimaryMenuItem.Settings, PermissionSection.TeamSettingsModule],
  [PrimaryMenuItem.Features, PermissionSection.TeamSettingsFeaturesSection],
  [PrimaryMenuItem.Roles, PermissionSection.TeamSettingsRolesSection],
  [PrimaryMenuItem.Users, PermissionSection.TeamSettingsUsersSection],
  [PrimaryMenuItem.Groups, PermissionSection.TeamSettingsGroupsSection],
]);

/** Routes of the member area carry a feature's number; these mean the same in both enumerations. */
const features: Partial<Record<PrimaryMenuItem, FeatureKind>> = {
  [PrimaryMenuItem.Calendar]: FeatureKind.Calendar,
  [PrimaryMenuItem.Chat]: FeatureKind.Chat,
  [PrimaryMenuItem.Dashboard]: FeatureKind.Dashboard,
  [PrimaryMenuItem.PositionsBoard]: FeatureKind.PositionsBoard,
};

export function isFeature(item?: PrimaryMenuItem) {
  return !!item && item in features;
}

/** Whether a page that belongs to the entry may open. What is no section of the team belongs to the organisation. */
export function canOpenMenuItem(item: PrimaryMenuItem | undefined, viewer: Viewer) {
  if (!item || item === PrimaryMenuItem.Empty) return true;
  const feature = features[item];
  if (feature) return canOpenFeature(feature, viewer);
  const section = teamSettingsSections.get(item);
  return viewer.isAdmin || (!!section && viewer.canView(section));
}
