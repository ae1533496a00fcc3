import { type Viewer, canViewFeature } from './feature-rules';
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

/** Whether a page that belongs to the entry may open. What is no section of the team belongs to the organisation. */
export function canOpenMenuItem(item: PrimaryMenuItem | undefined, viewer: Viewer) {
  if (!item || item === PrimaryMenuItem.Empty) return true;
  if (item === PrimaryMenuItem.PositionsBoard) return canViewFeature(FeatureKind.PositionsBoard, viewer);
  const section = teamSettingsSections.get(item);
  return viewer.isAdmin || (!!section && viewer.canView(section));
}
