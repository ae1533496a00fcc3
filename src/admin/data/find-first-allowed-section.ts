import { TeamSettingsRoute } from '~/core/enums/routes';
import type { Viewer } from '~/frame/data/feature-rules';
import { canOpenMenuItem } from '~/frame/data/menu-item-rules';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';

/**
 * Sections that the team settings can open with, in order of preference. The features page is missing, because users
 * who may only view that page can't open the team settings.
 */
const sections = [
  { menuItem: PrimaryMenuItem.Users, route: TeamSettingsRoute.Users },
  { menuItem: PrimaryMenuItem.Settings, route: TeamSettingsRoute.ProgramSettings },
  { menuItem: PrimaryMenuItem.Roles, route: TeamSettingsRoute.Roles },
  { menuItem: PrimaryMenuItem.Groups, route: TeamSettingsRoute.Groups },
];

/** Returns the section that the team settings open with, or null if the user may not open any. */
export function findFirstAllowedSection(viewer: Viewer) {
  return sections.find(({ menuItem }) => canOpenMenuItem(menuItem, viewer))?.route ?? null;
}
